/** Where and when a journey begins or ends; empty while nobody has said. */
interface JourneyEnd {
  name: string
  address: string
  province_name: string
  city_name: string
  area_name: string
  latitude: number | ''
  longitude: number | ''
  /** Unix seconds. */
  time: number | ''
}

type FieldsOfEnd<Side extends string> = { [Key in keyof JourneyEnd as `${Side}_${Key}`]: JourneyEnd[Key] }

/** A flight or a train that a user has booked and keeps here. */
export interface TravelRecord extends FieldsOfEnd<'start'>, FieldsOfEnd<'end'> {
  /** Empty for a new one. */
  id: number | ''
  group: 'flight' | 'railway'
  /** The airline, or the kind of train. */
  flight_brand: string
  flight_number: string
  /** The gate at which one boards. */
  login_number: string
  seat: string
  /** The ticket, one picture at most. */
  images: string[]
  note: string
  /** As typed; what is stored is a number or empty. */
  price: number | string
}

/** The same with what its card tells. */
export interface TravelCard extends TravelRecord {
  id: number
  startTimeStr: string
  endTimeStr: string
  startDayTime: string
  startHTime: string
  endDayTime: string
  endHTime: string
  /** How long it takes. */
  ingTime: string
  /** How long it is until then; 0 once it has set off. */
  goIngTime: string | 0
}

export function blankTravelRecord(): TravelRecord {
  return {
    id: '',
    group: 'flight',
    flight_brand: '',
    flight_number: '',
    login_number: '',
    seat: '',
    start_name: '',
    start_address: '',
    start_province_name: '',
    start_city_name: '',
    start_area_name: '',
    start_latitude: '',
    start_longitude: '',
    start_time: '',
    end_name: '',
    end_address: '',
    end_province_name: '',
    end_city_name: '',
    end_area_name: '',
    end_latitude: '',
    end_longitude: '',
    end_time: '',
    images: [],
    note: '',
    price: '',
  }
}

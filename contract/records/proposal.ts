/** One entry of a proposed day. */
export type ProposalItem
  = | { type: 'text', note: string }
    | { type: 'money', list: { name: string, price: number }[] }
    /** Its title tells which meal it is, and where. */
    | { type: 'food', title?: string, list: { name: string, price: number, image: string }[] }
    | { type: 'todo', list: { name: string }[] }
    | ProposedPlace

export interface ProposedPlace {
  type: 'location'
  province: string
  city: string
  district: string
  name: string
  latitude: number
  longitude: number
  /** Empty for a place without a picture. */
  image: string
  /** Hours, prices and the way there stand in it. */
  note: string
  /** What the place is, such as 景点. */
  group: string
  todo: { name: string }[]
}

/** A trip as the planner proposes it, day by day. */
export interface PlanProposal {
  name: string
  note: string
  journey: ProposalItem[][]
  /** A heading for each day. */
  titles?: string[]
}

/** The places of a text as an older reader listed them, for the user to choose from. */
export interface PlaceProposal {
  name: string
  note: string
  journey: { name: string, note: string, image: string }[]
}

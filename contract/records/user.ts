export interface LevelInfo { level_str: string, level_color: string }

/** A user by name and face. */
export interface Person { id: number, nickname: string, avatar: string }

/** A user as he stands beside his posts, plans and comments. */
export interface Author extends Person {
  level_info: LevelInfo
}

/** A user in a list, as the reader stands to him. */
export interface UserRow extends Author {
  bio: string
  is_follow: boolean
  /** Both follow each other. */
  is_friend: boolean
}

/** Another user's own page. */
export interface OtherUser extends UserRow {
  bg_image: string
  ip_province: string
  /** The reader has blocked him. */
  is_in_you_black: boolean
  /** He has blocked the reader. */
  be_black: boolean
}

export interface OwnUser extends Author {
  bio: string | null
  bg_image: string
  mobile: string
  /** 1 man, 0 woman. */
  gender: number | null
  birthday: string | null
  ip_province: string
  real_name_status: 0 | 1
  real_name: string
  money: number
  like_gzh: boolean
  medal_count: number
  buy_plan: number
  unshipped_goods: number
  writer_plan_count: number
  level_info: LevelInfo & { exp: number, next_need_exp: number, next_level_str: string }
}

export function blankOwnUser(): OwnUser {
  return {
    id: 0,
    nickname: '',
    avatar: '',
    bio: null,
    bg_image: '',
    mobile: '',
    gender: null,
    birthday: null,
    ip_province: '',
    real_name_status: 0,
    real_name: '',
    money: 0,
    like_gzh: false,
    medal_count: 0,
    buy_plan: 0,
    unshipped_goods: 0,
    writer_plan_count: 0,
    level_info: { level_str: '', level_color: '', exp: 0, next_need_exp: 0, next_level_str: '' },
  }
}

/** A row of the lists of friends, followed users and followers. */
export interface FriendRow {
  to_user_id: number
  userInfo: UserRow
}

/** What a user has done so far, and what others made of it. */
export interface UserCounts {
  plan_count: number
  square_count: number
  /** Posts in travel diaries. */
  log_count: number
  follow_user_count: number
  to_follow_user_count: number
  friend: number
  square_get_like_number: number
  square_get_collect_number: number
}

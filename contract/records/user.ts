export interface FriendRow {
  id: number
  nickname: string
  avatar: string
}

/** What the records of people have in common: messages, group members, friends. */
interface Named {
  friendRemark?: string
  userName?: string
  userFullInfo?: { userName: string }
  userId?: string
  sender?: string
  isSelf?: boolean
}

/** How the user calls somebody: by the own remark, else by the nickname, else by the id. */
export function nameOf({ friendRemark, userName, userFullInfo, userId, sender, isSelf }: Named): string {
  const nickname = userName || userFullInfo?.userName
  // An own message bears the other party's `userId`.
  const id = isSelf ? sender : userId || sender
  return friendRemark || nickname || id || ''
}

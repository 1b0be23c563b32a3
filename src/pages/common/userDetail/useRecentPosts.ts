import { shallowRef } from 'vue'
import { isAccepted } from '@/api/envelope'
import { postsOfUser, type BusinessPost } from '@/api/social/business'
import { query, type FriendCircle } from '@/api/social/friendCircle'

/** What somebody has published lately. A list that is refused stays empty. */
export function useRecentPosts(userId: string) {
  const posts = shallowRef<BusinessPost[]>([])
  const moments = shallowRef<FriendCircle[]>([])

  function load() {
    void postsOfUser(userId).then(answer => (posts.value = isAccepted(answer) ? answer.result : []))
    void query({ onlyShowMyFriendCircle: true, userId }).then(
      answer => (moments.value = isAccepted(answer) ? answer.result.list : []),
    )
  }

  return { posts, moments, load }
}

import { shallowRef } from 'vue'
import { postsOfUser, type BusinessPost } from '@/api/social/business'
import { query, type FriendCircle } from '@/api/social/friendCircle'

/** What somebody has published lately. A list that is refused stays empty. */
export function useRecentPosts(userId: string) {
  const posts = shallowRef<BusinessPost[]>([])
  const moments = shallowRef<FriendCircle[]>([])

  function load() {
    void postsOfUser(userId).then(({ code, result }) => (posts.value = (code === 200 && result) || []))
    void query({ onlyShowMyFriendCircle: true, userId }).then(
      ({ code, result }) => (moments.value = (code === 200 && result?.list) || []),
    )
  }

  return { posts, moments, load }
}

import type { Id } from '@/api/envelope'
import type { Attachment } from '@/api/social/shared'
import { TopicSource, TopicType, type TopicDetail, type TopicDraft } from '@/api/social/topic'
import { videoFlagOf, type MediaItem } from '@/components/pictures/mediaItems'

interface Category {
  text: string
  value: number
}

/** The categories that the user follows: names and codes, paired as far as both reach. */
export function getGenera(user: { goodsCategoryDesc: string; goodsCategory: string }): Category[] {
  if (!user.goodsCategoryDesc) return []
  const codes = user.goodsCategory.split('、').filter(Boolean)
  const names = user.goodsCategoryDesc.split('/').slice(0, codes.length)
  return names.map((text, place) => ({ text, value: Number(codes[place]) }))
}

export const emptyTopic = (categories: Category[]) => ({
  id: null as Id | null,
  version: null as number | null,
  title: '',
  contentPlain: '',
  topicType: TopicType.ordinary as TopicType,
  goodsCategory: categories.length === 1 ? categories[0]!.value : null,
  media: [] as MediaItem[],
})

type TopicForm = ReturnType<typeof emptyTopic>

export const openTopic = ({ version, goodsCategory, socialTopicVO: topic }: TopicDetail): TopicForm => ({
  id: topic.id,
  version,
  title: topic.title,
  contentPlain: topic.contentPlain,
  topicType: topic.topicType,
  goodsCategory: goodsCategory === '' ? null : Number(goodsCategory),
  media: topic.baseAttachmentVOList,
})

export const isComplete = ({ title, contentPlain, goodsCategory }: TopicForm) =>
  Boolean(title.trim() && contentPlain.trim()) && goodsCategory !== null

export const toDraft = (form: TopicForm, attachmentDTOS: Attachment[]): TopicDraft => ({
  id: form.id,
  version: form.version,
  title: form.title.trim(),
  content: form.contentPlain.trim(),
  contentPlain: form.contentPlain.trim(),
  topicType: form.topicType,
  source: TopicSource.app,
  goodsCategory: form.goodsCategory!,
  attachmentDTOS,
  ...(attachmentDTOS.length ? { isVideo: videoFlagOf(attachmentDTOS) } : {}),
})

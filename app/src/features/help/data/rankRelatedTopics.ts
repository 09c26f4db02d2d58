/*
 * Scores the other topics against one: two points for its category and one for each shared
 * keyword.
 */
import type { TopicSummary } from './helpTopic'
import { topicMeta } from './topicMeta'

const mostRelated = 5

/**
 * Without repeats, so that a keyword written in two cases scores once.
 */
const keywordsOf = ({ keywords }: TopicSummary) => [...new Set(keywords.map((word) => word.toLowerCase()))]

/** Other topics of the same category or with the same keywords, the closest first. */
export function rankRelatedTopics<Topic extends TopicSummary>(
  topicId: string,
  allTopics: readonly Topic[],
): Topic[] {
  const current = allTopics.find(({ id }) => id === topicId)
  if (!current) return []
  const category = topicMeta.get(topicId)?.category
  const keywords = keywordsOf(current)
  return allTopics
    .filter(({ id }) => id !== topicId)
    .map((topic) => {
      // Two topics without a category would otherwise count as alike.
      const isSameCategory = category !== undefined && topicMeta.get(topic.id)?.category === category
      const shared = keywordsOf(topic).filter((keyword) => keywords.includes(keyword))
      // Same category and one shared keyword make 3, as do three shared keywords alone; equals
      // keep their order from `allTopics`.
      return { topic, score: (isSameCategory ? 2 : 0) + shared.length }
    })
    .filter(({ score }) => score > 0)
    .sort((a, b) => b.score - a.score)
    .slice(0, mostRelated)
    .map(({ topic }) => topic)
}

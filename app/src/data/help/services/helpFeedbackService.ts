import { loadBackendClient } from '@/data/backendClient'

export interface HelpFeedback {
  user_id: string
  topic_id: string
  /** 1 where the topic answered, -1 where it didn't. */
  rating: number
}

export interface TopicRatings {
  topic_id: string
  helpful: number
  unhelpful: number
}

interface Rating {
  userId: string
  topicId: string
  rating: number
}

export function createHelpFeedbackService(loadClient = loadBackendClient) {
  return {
    /** A second rating of the same topic replaces the first. Null without a backend. */
    async submitHelpFeedback({ userId, topicId, rating }: Rating): Promise<HelpFeedback | null> {
      const client = await loadClient()
      if (!client) return null
      if (!userId || !topicId || !rating) throw new Error('Missing required fields')
      const { data, error } = await client
        .from('help_feedback')
        .upsert({ user_id: userId, topic_id: topicId, rating }, { onConflict: 'user_id,topic_id' })
        .select()
        .single()
      if (error) throw error
      return data
    },
    /** For administrators: how often each topic answered. */
    async getHelpFeedbackStats(): Promise<readonly TopicRatings[]> {
      const client = await loadClient()
      if (!client) return []
      const { data, error } = await client.rpc('get_help_feedback_stats')
      if (error) throw error
      return data ?? []
    },
  }
}

export const helpFeedbackService = createHelpFeedbackService()

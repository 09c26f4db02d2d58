import { useMutation, useQuery } from '@/core/query'
import { functionsAddress, loadBackendConfig, needBackendClient } from '@/data/backendClient'
import type { FeedConfig } from '@/data/calendar'
import { reportError } from '@/shared/services/logger'

export interface CalendarFeed {
  id: string
  name: string
  config: FeedConfig
  token: string
  created_at: string
}

export const feedsKey = ['calendar-feeds']

export const useFeeds = (uid: string | null) =>
  useQuery({
    queryKey: [...feedsKey, uid],
    queryFn: async () => {
      const client = await needBackendClient()
      const { data, error } = await client.from('calendar_feeds').select('*').order('created_at')
      if (error) throw error
      return data as CalendarFeed[]
    },
    enabled: Boolean(uid),
  })

/** Makes a calendar to which other applications can subscribe. */
export const useCreateFeed = (uid: string | null) =>
  useMutation({
    mutationFn: async ({ name, config }: { name: string; config: FeedConfig }) => {
      const client = await needBackendClient()
      const { data, error: failure } = await client.auth.getUser()
      if (failure || !data.user) throw new Error('Not authenticated')
      const row = { name, config, user_id: data.user.id }
      const { data: feed, error } = await client.from('calendar_feeds').insert(row).select().single()
      if (error) {
        reportError({
          message: 'Failed to create calendar feed',
          error,
          source: 'queries.useCreateFeed',
        })
        throw error
      }
      return feed as CalendarFeed
    },
    invalidateQueries: [[...feedsKey, uid]],
  })

export const useDeleteFeed = (uid: string | null, onError: () => void) =>
  useMutation({
    mutationFn: async (id: string) => {
      const { error } = await (await needBackendClient()).from('calendar_feeds').delete().eq('id', id)
      if (error) throw error
    },
    onError,
    invalidateQueries: [[...feedsKey, uid]],
  })

const localHosts = new Set(['localhost', '127.0.0.1', '[::1]'])

/** Where the feeds of this server are, and whether others can reach it at all. */
export const useFeedServer = () =>
  useQuery({
    queryKey: ['calendar-feed-server'],
    queryFn: async () => {
      const backend = await loadBackendConfig()
      if (!backend) return null
      const address = functionsAddress(backend)
      return { address, isOnlyHere: localHosts.has(new URL(address).hostname) }
    },
  })

export const feedAddress = (server: string, { token }: CalendarFeed) =>
  `${server}/calendar-feed?token=${token}`

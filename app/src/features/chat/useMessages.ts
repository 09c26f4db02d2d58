import { useCallback, useEffect, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { queryClient, useQuery } from '@/core/query'
import {
  type ChatMessage,
  fetchMessages,
  messagesName,
  messagesPerPage,
  openMessages,
} from '@/data/collab/chat/chatMessages'
import { askOrRecall } from '@/data/collab/lastAnswers'
import { subscribeToMessages } from './followMessages'
import { joinTalk, noTalk, type Talk } from './talk'

/**
 * What was written in a project: its newest page, older ones when asked for, and new messages as they come. Without a network
 * it is the page that was read last.
 */
export function useMessages(projectId: string) {
  const key = ['project-chat', projectId]
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: key,
    queryFn: () =>
      askOrRecall(messagesName(projectId), async (): Promise<Talk> => {
        const rows = await askCollab((client) => fetchMessages(client, projectId))
        return joinTalk(noTalk, await openMessages(rows), rows.length === messagesPerPage)
      }),
    staleTime: 0,
  })
  const talk = data ?? noTalk
  const [older, setOlder] = useState<'idle' | 'loading' | 'failed'>('idle')

  const add = useCallback(
    (more: readonly ChatMessage[], hasOlder?: boolean) => {
      const known = queryClient.getQueryData<Talk>(['project-chat', projectId])
      // A list that is still on its way has these messages anyway.
      if (known) queryClient.setQueryData(['project-chat', projectId], joinTalk(known, more, hasOlder))
    },
    [projectId],
  )

  useEffect(
    () =>
      subscribeToMessages((messages) => {
        const own = messages.filter((message) => message.project_id === projectId)
        // After a long time away there may be more between these and what is shown.
        if (own.length >= messagesPerPage) void refetch()
        else if (own.length) add(own)
      }),
    [projectId, add, refetch],
  )

  async function loadOlder() {
    const before = talk.messages[0]
    if (!before || older === 'loading') return
    setOlder('loading')
    try {
      const rows = await askCollab((client) => fetchMessages(client, projectId, { before }))
      add(await openMessages(rows), rows.length === messagesPerPage)
      setOlder('idle')
    } catch {
      setOlder('failed') // The failure is said beside the button.
    }
  }

  return { ...talk, isLoading, isError: isError && !data, refetch, add, older, loadOlder }
}

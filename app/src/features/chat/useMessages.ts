import { useCallback, useEffect, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { queryClient, useQuery } from '@/core/query'
import {
  type ChatMessage,
  fetchMessages,
  messagesPerPage,
  openMessages,
} from '@/data/collab/chat/chatMessages'
import { subscribeToMessages } from './followMessages'

interface Talk {
  /** Messages with the oldest first. */
  messages: readonly ChatMessage[]
  hasOlder: boolean
}

const noTalk: Talk = { messages: [], hasOlder: false }

const order = (one: ChatMessage, other: ChatMessage) =>
  one.created_at < other.created_at || (one.created_at === other.created_at && one.id < other.id) ? -1 : 1

function join(talk: Talk, more: readonly ChatMessage[], hasOlder = talk.hasOlder): Talk {
  const byId = new Map([...talk.messages, ...more].map((message) => [message.id, message]))
  return { messages: [...byId.values()].sort(order), hasOlder }
}

/** What was written in a project: its newest page, older ones when asked for, and new messages as they come. */
export function useMessages(projectId: string) {
  const key = ['project-chat', projectId]
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: key,
    queryFn: async (): Promise<Talk> => {
      const rows = await askCollab((client) => fetchMessages(client, projectId))
      return join(noTalk, await openMessages(rows), rows.length === messagesPerPage)
    },
    staleTime: 0,
  })
  const talk = data ?? noTalk
  const [older, setOlder] = useState<'idle' | 'loading' | 'failed'>('idle')

  const add = useCallback(
    (more: readonly ChatMessage[], hasOlder?: boolean) => {
      const known = queryClient.getQueryData<Talk>(['project-chat', projectId])
      // A list that is still on its way has these messages anyway.
      if (known) queryClient.setQueryData(['project-chat', projectId], join(known, more, hasOlder))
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

import { type ChatMessage, messagesName, messagesPerPage } from '@/data/collab/chat/chatMessages'
import { keepAnswer, recallAnswer } from '@/data/collab/lastAnswers'

export interface Talk {
  /** Messages with the oldest first. */
  messages: readonly ChatMessage[]
  hasOlder: boolean
}

export const noTalk: Talk = { messages: [], hasOlder: false }

const order = (one: ChatMessage, other: ChatMessage) =>
  one.created_at < other.created_at || (one.created_at === other.created_at && one.id < other.id) ? -1 : 1

export function joinTalk(talk: Talk, more: readonly ChatMessage[], hasOlder = talk.hasOlder): Talk {
  const byId = new Map([...talk.messages, ...more].map((message) => [message.id, message]))
  return { messages: [...byId.values()].sort(order), hasOlder }
}

async function keep(projectId: string, heard: readonly ChatMessage[]): Promise<void> {
  const name = messagesName(projectId)
  // Between a whole page and what is kept there may be more.
  const kept = heard.length < messagesPerPage ? await recallAnswer<Talk>(name) : null
  const { messages, hasOlder } = joinTalk(kept ?? { messages: [], hasOlder: true }, heard)
  keepAnswer(name, {
    messages: messages.slice(-messagesPerPage),
    hasOlder: hasOlder || messages.length > messagesPerPage,
  })
}

let keeping = Promise.resolve()

/** Lets messages that this device has heard of be read without a network, too. One after the other: each adds to the last. */
export function keepHeard(projectId: string, heard: readonly ChatMessage[]): Promise<void> {
  keeping = keeping.then(() => keep(projectId, heard))
  return keeping
}

import type { Example } from '../companions'
import { messagesName } from './chat/chatMessages'
import { keepDraft } from './chat/drafts'
import { formerMembersName, membersName } from './collabProjectMembership'
import { commentsName } from './comments/comments'
import { askOrRecall } from './lastAnswers'

export const example: Example = async ({ id }, text) => {
  keepDraft(id, text)
  keepDraft(id, text, 'row')
  for (const name of [messagesName(id), commentsName(id), membersName(id), formerMembersName(id)])
    await askOrRecall(name, async () => [{ text }])
  return undefined
}

import type { Example } from '../companions'
import { keepDraft } from './chat/drafts'
import { commentsName } from './comments/comments'
import { askOrRecall } from './lastAnswers'

export const example: Example = async ({ id }, text) => {
  keepDraft(id, text)
  keepDraft(id, text, 'row')
  await askOrRecall(commentsName(id), async () => [{ text }])
  return undefined
}

import type { Example } from '../companions'
import { keepDraft } from './chat/drafts'

export const example: Example = async ({ id }, text) => {
  keepDraft(id, text)
  return undefined
}

import type { Companions } from '../companions'
import { keepDraft } from './chat/drafts'

export const companions: Companions = { remove: ({ id }) => keepDraft(id, '') }

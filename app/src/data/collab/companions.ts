import type { Companions } from '../companions'
import { forgetDrafts } from './chat/drafts'
import { commentsName } from './comments/comments'
import { forgetAnswer } from './lastAnswers'

export const companions: Companions = {
  remove({ id }) {
    forgetDrafts(id)
    return forgetAnswer(commentsName(id))
  },
}

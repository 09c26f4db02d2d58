import type { Companions } from '../companions'
import { forgetDrafts } from './chat/drafts'
import { formerMembersName, membersName } from './collabProjectMembership'
import { commentsName } from './comments/comments'
import { forgetAnswer } from './lastAnswers'

export const companions: Companions = {
  remove({ id }) {
    forgetDrafts(id)
    return Promise.all([commentsName(id), membersName(id), formerMembersName(id)].map(forgetAnswer))
  },
}

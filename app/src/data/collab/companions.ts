import type { Companions } from '../companions'
import { messagesName } from './chat/chatMessages'
import { forgetDrafts } from './chat/drafts'
import { formerMembersName, membersName } from './collabProjectMembership'
import { commentsName } from './comments/comments'
import { forgetAnswer } from './lastAnswers'

export const companions: Companions = {
  remove({ id }) {
    forgetDrafts(id)
    const names = [messagesName(id), commentsName(id), membersName(id), formerMembersName(id)]
    return Promise.all(names.map(forgetAnswer))
  },
}

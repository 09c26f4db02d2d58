/*
 * Words what happens around shared projects: approvals, chat, changes that arrive by sync,
 * invitations and conflicts. Most functions translate through `t`, while approvals and mentions
 * pick the reader's locale from `newsWords`, which holds the wording shared with the server.
 * `wordingOf` spreads each result over the stored message, so a function that returns a title
 * alone keeps what was written. Sync events branch on `changeType`, and those about lost rights go
 * on to `setAsideWords`, which is exported for direct use as well.
 */
import { newsWords } from '@common/newsWords'
import type { Translate } from '@/i18n'
import type { LostRight } from '@/shared/services/eventBus'
import { formatDate } from '@/shared/utils/dates'
import { type Speech, sentences, type Wording } from './speech'

interface ProjectEvent {
  projectId?: string
  projectName: string
}

export interface ApprovalResolved extends ProjectEvent {
  resolverName: string
  title: string
  status: string
  requestId?: string
}

/** The server says the same where no page is open. */
const approval = ({ locale }: Speech, event: ApprovalResolved): Wording =>
  newsWords.approval_resolved(event)[locale]

export interface ChatMessage extends ProjectEvent {
  senderUid?: string
  senderName: string
  /** Outside input: it can be anything. */
  message: unknown
  messageId?: string
  isMention?: boolean
}

/** What was written stays as it is. */
type ChatFacts = Pick<ChatMessage, 'senderName' | 'projectName'>

/**
 * Returns no `message` key, so `wordingOf` keeps the stored text. Adding the key, even as
 * undefined, would overwrite what the sender wrote.
 */
const chat = ({ t }: Speech, { senderName: name }: ChatFacts) => ({
  title: t('notifications.told.chat.message', 'New message from {name}', { name }),
})

/** The server says the same to whoever has no page open. */
const mention = ({ locale }: Speech, facts: ChatFacts) => ({ title: newsWords.mention(facts)[locale].title })

export interface ProjectSync extends ProjectEvent {
  /**
   * A plain string, not a closed set: `sync` words a missing or unknown value as an ordinary
   * update.
   */
  changeType?: string
  changedBy?: string
  /** When a project ends, ISO 8601. */
  endsAt?: string | undefined
}

/** What somebody reads whose last edits are in a copy of their own, as they lost the project or a right in it. */
export function setAsideWords(t: Translate, loss: LostRight | 'set-aside', project: string) {
  // Shared by the first two cases. Losing the budget has a text of its own, since only planned
  // amounts are affected there.
  const message = t(
    'notifications.told.sync.setAsideText',
    'What you had edited last reached nobody. It is in a copy of the project that is yours alone.',
  )
  // There is no default, so a kind of loss without a case would return undefined, while `sync` has
  // to return a `Wording`. Add a case here along with each new kind.
  switch (loss) {
    case 'set-aside':
      // Same key and title as 'unshared' in `sync`, but the message differs: it tells of unsent
      // edits that now lie in a private copy.
      return {
        title: t('notifications.told.sync.unshared', '"{project}" is no longer shared with you', { project }),
        message,
      }
    case 'read-only':
      return {
        title: t('notifications.told.sync.readOnly', 'You can only read "{project}" now', { project }),
        message,
      }
    case 'no-budget':
      return {
        title: t('notifications.told.sync.noBudget', 'You no longer see the budget of "{project}"', {
          project,
        }),
        message: t(
          'notifications.told.sync.noBudgetText',
          'The amounts that you had planned last reached nobody. They are in a copy of the project that is yours alone.',
        ),
      }
  }
}

/**
 * Compares `changeType` with one value after another and returns at the first match. `endsAt`
 * matters only for 'ends', and `changedBy` only for the ordinary update at the end.
 */
function sync(
  { t }: Speech,
  { projectName: project, changeType, changedBy: name, endsAt = '' }: ProjectSync,
): Wording {
  if (changeType === 'ends') {
    return {
      title: t('notifications.told.sync.ends', '"{project}" ends on {date}', {
        project,
        date: formatDate(endsAt),
      }),
      message: t(
        'notifications.told.sync.endsText',
        'Its owner has deleted their account. Until then you can keep a copy of your own.',
      ),
    }
  }
  if (changeType === 'lost') {
    return {
      title: t('notifications.told.sync.lost', '"{project}" waits for a new invitation', { project }),
      message: t(
        'notifications.told.sync.lostText',
        'The server was restored from a backup made before you joined. Ask the owner to invite you again. Until then what you edit stays on this device.',
      ),
    }
  }
  // The template's {name} is the project here, so `project` is passed under that key. The
  // shorthand `{ name }` would put in `changedBy`, which is called `name` in this function.
  if (changeType === 'returned') {
    return {
      title: t('sync.returned.title', '“{name}” is back', { name: project }),
      message: t(
        'sync.returned.text',
        'You had deleted it here, but it was edited or restored elsewhere. So nothing is lost. Delete it again if you no longer need it.',
      ),
    }
  }
  if (changeType === 'deleted') {
    return {
      title: t('notifications.told.sync.deleted', 'Project "{project}" was deleted', { project }),
      message: t('notifications.told.sync.deletedText', 'This project has been removed by another user.'),
    }
  }
  // One text covers removal, the end of sharing and deletion by the owner. 'set-aside' is the
  // variant for a reader whose last edits were kept in a copy.
  if (changeType === 'unshared') {
    return {
      title: t('notifications.told.sync.unshared', '"{project}" is no longer shared with you', { project }),
      message: t(
        'notifications.told.sync.unsharedText',
        'Its owner has removed you from it, ended the sharing or deleted the project.',
      ),
    }
  }
  // The three comparisons also narrow the string to the values that `setAsideWords` accepts, so
  // the call needs no cast.
  if (changeType === 'set-aside' || changeType === 'read-only' || changeType === 'no-budget')
    return setAsideWords(t, changeType, project)
  if (changeType === 'conflict') {
    return {
      title: t('notifications.told.sync.conflict', 'Conflict detected in "{project}"', { project }),
      message: t(
        'notifications.told.sync.conflictText',
        'Your changes conflict with another version. Please review.',
      ),
    }
  }
  // Reached by each remaining `changeType`, including none. An empty `changedBy` counts as
  // unknown: with "Ana" the title is "Ana updated Film", without a name it is "Project "Film" was
  // updated".
  return {
    title: name
      ? t('notifications.told.sync.updatedBy', '{name} updated {project}', { name, project })
      : t('notifications.told.sync.updated', 'Project "{project}" was updated', { project }),
    message: t('notifications.told.sync.updatedText', 'Changes from another device have been synced.'),
  }
}

export interface Invite extends ProjectEvent {
  inviteId?: string
  invitedBy?: string
  role: string
}

/**
 * Editor and viewer have whole sentences of their own, so translations can word the role. Another
 * role is put into the general sentence just as it is stored, for example "as admin".
 */
function invite({ t }: Speech, { invitedBy, projectName: project, role }: Invite): Wording {
  // An empty `invitedBy` becomes "Someone" as well, because of `||`.
  const facts = { name: invitedBy || t('notifications.told.someone', 'Someone'), project }
  return {
    title: t('notifications.told.invite.title', 'Invitation to collaborate'),
    message:
      role === 'editor'
        ? t('notifications.told.invite.editor', '{name} invited you to join "{project}" as editor', facts)
        : role === 'viewer'
          ? t('notifications.told.invite.viewer', '{name} invited you to join "{project}" as viewer', facts)
          : t('notifications.told.invite.other', '{name} invited you to join "{project}" as {role}', {
              ...facts,
              role,
            }),
  }
}

export interface Conflict extends ProjectEvent {
  field?: string
  resolution?: string
}

function conflict({ t }: Speech, { projectName: project, field, resolution }: Conflict): Wording {
  // Whatever is not 'mine', 'theirs' or 'merge', a missing resolution included, counts as
  // unresolved and asks the reader to decide.
  const outcome =
    resolution === 'mine'
      ? t('notifications.told.conflict.mine', 'Your version was kept.')
      : resolution === 'theirs'
        ? t('notifications.told.conflict.theirs', 'The remote version was used.')
        : resolution === 'merge'
          ? t('notifications.told.conflict.merge', 'Changes were merged together.')
          : t('notifications.told.conflict.open', 'Please review and resolve manually.')
  // `sentences` drops a missing or empty field, leaving the outcome alone. With the field "title"
  // and the resolution 'mine' it reads "Conflict in title. Your version was kept."
  return {
    title: t('notifications.told.conflict.title', 'Conflict in "{project}"', { project }),
    message: sentences(
      field && t('notifications.told.conflict.field', 'Conflict in {field}.', { field }),
      outcome,
    ),
  }
}

/**
 * `sync` here words only what lies under `metadata.facts`. `wordingOf` sends a notification of the
 * same type with `metadata.syncTrouble` elsewhere before it looks at this map.
 */
export const projectWords = { approval_resolved: approval, chat, mention, sync, invite, conflict }

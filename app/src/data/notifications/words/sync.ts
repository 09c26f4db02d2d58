import { nameOfField, type Speech, type Wording } from './speech'

/** Work that was tried in vain, or a file that the server refuses. */
export interface SetAside {
  kind: string
  reason: string
  /** The server's word for the reason, where it has one. */
  code?: string | undefined
  isRefused: boolean
  /** What somebody wrote to others, where that can't reach them. */
  text?: string | undefined
}

/** What goes wrong between a device and the cloud, and what of it a person can do something about. */
export type SyncTrouble =
  | { trouble: 'storage' }
  | { trouble: 'manyUnsent'; count: number }
  | { trouble: 'unreadable'; count: number }
  /** The records that are damaged, each with what is wrong with it. */
  | { trouble: 'damaged'; records: readonly string[] }
  /** A record without a name goes by its kind. */
  | { trouble: 'conflict'; name: string; kind: string }
  | ({ trouble: 'setAside' } & SetAside)

/** Why the server refuses a file. It has words of its own for reasons that only a newer one knows. */
function wordRefusal({ t }: Speech, code: string | undefined, reason: string): string {
  switch (code) {
    case 'file_too_large':
      return t('sync.refusals.tooLarge', 'It is too large.')
    case 'file_may_harm':
      return t('sync.refusals.mayHarm', 'It is a program or a web page.')
    case 'file_kind_not_kept':
      return t('sync.refusals.kind', 'Files of this kind are not kept there.')
    case 'file_is_something_else':
      return t('sync.refusals.somethingElse', 'It holds something else than its name says.')
    case 'file_holds_malware':
      return t('sync.refusals.malware', 'It holds malware.')
    default:
      return t('sync.refusals.own', 'The reason: “{reason}”', { reason })
  }
}

function nameOfEffect({ t }: Speech, kind: string): string {
  if (kind.endsWith('-upload')) return t('sync.effects.upload', 'file upload')
  if (kind === 'email-notification') return t('sync.effects.email', 'email')
  if (kind.endsWith('-delete')) return t('sync.effects.deletion', 'deletion of files')
  if (kind === 'chat-message') return t('sync.effects.message', 'message')
  if (kind === 'project-comment') return t('sync.effects.comment', 'comment')
  if (kind === 'change-request') return t('sync.effects.changeRequest', 'change request')
  return kind === 'invite' ? t('sync.effects.invite', 'invitation') : kind
}

/** What is said of work that was set aside. A file that the server refuses comes with its reason. */
export function wordsOfSetAside(speech: Speech, { kind, reason, code, isRefused, text }: SetAside): Wording {
  const { t } = speech
  if (text) {
    return {
      title: t('sync.effects.unread', 'What you wrote reached nobody'),
      message: t('sync.effects.unreadMessage', 'You are no longer in that project. Your text: “{text}”', {
        text,
      }),
    }
  }
  return isRefused
    ? {
        title: t('sync.effects.refused', 'The server refused a file'),
        message: t('sync.effects.refusedMessage', '{reason} You have it on this device alone.', {
          reason: wordRefusal(speech, code, reason),
        }),
      }
    : {
        title: t('sync.effects.setAside', 'A queued action could not be completed'),
        message: t(
          'sync.effects.setAsideMessage',
          'A {label} failed after several attempts and was set aside so your other data keeps syncing. Please try again.',
          { label: nameOfEffect(speech, kind) },
        ),
      }
}

export function syncTrouble(speech: Speech, event: SyncTrouble): Wording | undefined {
  const { t, tPlural } = speech
  switch (event.trouble) {
    case 'storage':
      return {
        title: t('sync.notices.storageTitle', 'Storage Problem'),
        message: t(
          'sync.notices.storage',
          'Your changes could not be saved to local storage. Keep this tab open and try again shortly. If this persists, export a backup from Settings.',
        ),
      }
    case 'manyUnsent':
      return {
        title: t('sync.notices.manyTitle', 'Sync Queue Filling Up'),
        message: t(
          'sync.notices.many',
          '{count} changes are only on this device. Please connect to the internet soon.',
          { count: event.count },
        ),
      }
    case 'unreadable':
      return {
        title: t('sync.notices.unreadableTitle', 'Some records need a newer version'),
        message: tPlural('sync.notices.unreadable', event.count, {
          one: '{count} record in the cloud can’t be read here. It is kept there; load the newest version to see it.',
          other:
            '{count} records in the cloud can’t be read here. They are kept there; load the newest version to see them.',
        }),
      }
    case 'damaged':
      return {
        title: t('sync.notices.damagedTitle', 'Invalid Cloud Data'),
        message: t(
          'sync.notices.damaged',
          'Damaged in the cloud, and left out here: {records}. Everything else goes on syncing.',
          { records: event.records.join('; ') },
        ),
      }
    case 'conflict':
      return {
        title: t('sync.notices.conflictTitle', 'Conflict Backup Created'),
        message: t(
          'sync.notices.conflict',
          'A sync conflict was detected for {name}. Safety backups of both versions were saved.',
          { name: event.name || nameOfField(speech, event.kind) },
        ),
      }
    case 'setAside':
      return wordsOfSetAside(speech, event)
    default: // one that only a newer version knows
      return undefined
  }
}

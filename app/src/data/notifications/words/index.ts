import { isNews, newsWords } from '@common/newsWords'
import { isRecord } from '@/shared/utils/plain'
import type { AppNotification } from '@/types'
import { costWords } from './costs'
import { crewWords } from './crew'
import { gearWords } from './gear'
import { invoiceWords } from './invoices'
import { lateEdit } from './late'
import { projectWords } from './project'
import { resultWords } from './results'
import type { Speech, Wording } from './speech'
import { syncTrouble } from './sync'

export * from './speech'

/** What is said of an event, by the type of its notification. */
export const words = {
  ...costWords,
  ...crewWords,
  ...gearWords,
  ...invoiceWords,
  ...projectWords,
  ...resultWords,
  late_edit: lateEdit,
}
export type Told = keyof typeof words
export type FactsOf<Type extends Told> = Parameters<(typeof words)[Type]>[1]

/** A notification in the reader's language. Those of older versions, and what people wrote, stay as they are stored. */
export function wordingOf(notification: AppNotification, speech: Speech): Wording {
  const { type, title, message, metadata } = notification
  if (isNews(type) && isRecord(metadata.facts)) {
    const told = newsWords[type](metadata.facts as never)[speech.locale]
    return { title: told.title, message: told.message || message }
  }
  // Older versions take the facts of this type for those of a project.
  if (type === 'sync' && isRecord(metadata.syncTrouble))
    return { title, message, ...syncTrouble(speech, metadata.syncTrouble as never) }
  const say = Object.hasOwn(words, type) ? words[type as Told] : undefined
  if (!say || !isRecord(metadata.facts)) return { title, message }
  return { message, ...say(speech, metadata.facts as never) }
}

import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import type { NewNotification } from '@/types'
import { english, type FactsOf, type Told, words } from '../words'

/** Keeps what happened with the notification, so that everybody reads it in their language. */
export function tell<Type extends Told>(
  type: Type,
  facts: FactsOf<Type>,
  { metadata, ...fields }: Omit<Partial<NewNotification>, 'type' | 'title'> = {},
) {
  const say = words[type] as (
    speech: typeof english,
    facts: FactsOf<Type>,
  ) => { title: string; message?: string }
  return notificationAddHandler({
    message: '',
    ...fields,
    ...say(english, facts),
    type,
    metadata: { ...metadata, facts },
  })
}

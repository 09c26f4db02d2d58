import type { Translate } from '@/i18n'
import type { GearRequest, PublicRequestItem } from './gearRequest'

/** Opens the mail program with an answer to whoever asked by the public catalogue. */
export function buildGearRequestReplyMailto(
  { requester_name, requester_email }: Pick<GearRequest, 'requester_name' | 'requester_email'>,
  items: readonly PublicRequestItem[],
  t: Translate,
): string {
  const lines = items.map(({ name, label, quantity }) => {
    const units = Number(quantity)
    return `- ${name || label || ''}${units > 1 ? ` x${units}` : ''}`
  })
  const body = t(
    'gearRequest.replyBody',
    'Hi {name},\n\nThank you for your gear request:\n{items}\n\nQuote / pricing:\n\n\nPickup & payment details:\n',
  )
    .replace('{name}', () => requester_name ?? '')
    .replace('{items}', () => lines.join('\n'))
  // Whoever asked typed the address: it must not add fields of its own.
  const address = encodeURIComponent(requester_email ?? '').replaceAll('%40', '@')
  const subject = t('gearRequest.replySubject', 'Your gear request')
  return `mailto:${address}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body)}`
}

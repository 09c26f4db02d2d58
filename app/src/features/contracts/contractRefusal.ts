import type { Translate } from '@/i18n'
import { linkRefusal, type RefusalText } from '@/shared/components/public-document'

/** What a refusal of the server means for somebody who was sent a link, and what they can do. */
export function contractRefusal(code: string, t: Translate): RefusalText {
  if (['expired', 'withdrawn', 'missing'].includes(code)) return linkRefusal(code, t)
  const texts: Record<string, RefusalText> = {
    changed: {
      title: t('contracts.link.changed', 'The contract has changed'),
      description: t('contracts.link.changedText', 'You will get a new link for the new text.'),
    },
    signed: {
      title: t('contracts.link.used', 'This contract is signed'),
      description: t(
        'contracts.link.usedText',
        'Each link takes one signature. Whoever sent it has the contract.',
      ),
    },
    locked: {
      title: t('publicDocument.locked', 'Too many wrong answers'),
      description: t('contracts.link.later', 'Try again later.'),
    },
    wrong: {
      title: t('contracts.link.wrong', 'That does not open the contract'),
      description: t('contracts.link.wrongText', 'Check the postal code of your address, and the password.'),
    },
    other_address: {
      title: t('contracts.link.otherAddress', 'The link was sent to another email address'),
      description: t('contracts.link.otherAddressText', 'Enter the address at which you got it.'),
    },
    too_large: {
      title: t('contracts.link.tooLarge', 'The picture of your signature is too large'),
      description: t('contracts.link.tooLargeText', 'Sign with your finger instead.'),
    },
  }
  return (
    texts[code] ?? {
      title: t('contracts.link.failed', 'The server did not take the signature'),
      description: t('contracts.link.failedText', 'Nothing is signed. Try again in a moment.'),
    }
  )
}

import type { Translate } from '@/i18n'

/** What a refusal of the server means for somebody who was sent a link, and what they can do. */
export function linkRefusal(
  code: string,
  lockedSeconds: number,
  t: Translate,
): { title: string; description: string } {
  const askAgain = t('contracts.link.askAgain', 'Ask whoever sent it for a new one.')
  const texts: Record<string, { title: string; description: string }> = {
    expired: { title: t('contracts.link.expired', 'This link has expired'), description: askAgain },
    withdrawn: { title: t('contracts.link.withdrawn', 'This link was withdrawn'), description: askAgain },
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
      title: t('contracts.link.locked', 'Too many wrong answers'),
      description: t('contracts.link.lockedText', 'Try again in {minutes} min.', {
        minutes: Math.max(1, Math.ceil(lockedSeconds / 60)),
      }),
    },
    wrong: {
      title: t('contracts.link.wrong', 'That does not open the contract'),
      description: t('contracts.link.wrongText', 'Check the postal code of your address, and the password.'),
    },
    other_address: {
      title: t('contracts.link.otherAddress', 'The link was sent to another e-mail address'),
      description: t('contracts.link.otherAddressText', 'Enter the address at which you got it.'),
    },
    too_large: {
      title: t('contracts.link.tooLarge', 'The picture of your signature is too large'),
      description: t('contracts.link.tooLargeText', 'Sign with your finger instead.'),
    },
    missing: { title: t('contracts.link.missing', 'There is no such link'), description: askAgain },
  }
  return (
    texts[code] ?? {
      title: t('contracts.link.failed', 'The server did not take the signature'),
      description: t('contracts.link.failedText', 'Nothing is signed. Try again in a moment.'),
    }
  )
}

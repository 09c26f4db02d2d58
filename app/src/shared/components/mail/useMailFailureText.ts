/*
 * Turns the code of a mail failure into a translated sentence. The hook answers a function, so a
 * component calls the hook on each render but asks for a text only where there is a failure.
 */
import type { MailFailure } from '@/data/mail'
import { useTranslation } from '@/i18n'

/** Why a mail has not left, and what to do. */
export function useMailFailureText() {
  const { t } = useTranslation()
  return ({ code, message }: Pick<MailFailure, 'code' | 'message'>): string => {
    switch (code) {
      case 'too_many_to_one':
        return t('mails.failure.perHour', 'One address gets 10 mails an hour. It leaves by itself later.')
      case 'too_many_today':
        return t('mails.failure.perDay', 'An account sends 200 mails a day. It leaves by itself tomorrow.')
      case 'email_not_confirmed':
        return t(
          'mails.failure.unconfirmed',
          'Your own address is not confirmed yet, and it gets the answers. Open the link in the mail that you got.',
        )
      case 'old_sum':
        return t(
          'mails.failure.oldSum',
          'The open sum has changed since. Send the letter once more: it is then written anew.',
        )
      // The one case that shows `message`, put into the sentence as it came and not translated.
      case 'validation_failed':
        return t('mails.failure.refused', 'The server refused it: {reason}', { reason: message })
      // Takes every code without a case above. Its text promises another try, so a code that ends
      // the tries needs its own case.
      default:
        return t('mails.failure.server', 'The server could not take it. It is tried again by itself.')
    }
  }
}

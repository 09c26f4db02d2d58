/*
 * Turns a fault into a sentence for the person. A code from the table comes first; otherwise a
 * transport fault or one without a message is told as an unreachable server, and what remains
 * shows its own message. ConnectDialog uses this for the current fault and for each missed
 * account.
 */
import type { FintsError } from '@/data/banking/fints/fintsError'
import type { Translate } from '@/i18n'

/** What to do about a fault; where only the bank knows, its own words. */
export function faultWords(t: Translate, { code, message }: FintsError): string {
  // Built anew at each call, so the texts follow the t that is passed in.
  const words: Readonly<Record<string, string>> = {
    FINTS_NOT_SET_UP: t(
      'banking.connect.notSetUp',
      'This server has no connection to banks. Import your statements as files.',
    ),
    FINTS_SIGNED_OUT: t('banking.connect.signedOut', 'Sign in to connect a bank.'),
    FINTS_PRODUCT_NOT_REGISTERED: t(
      'banking.connect.notRegistered',
      'This bank does not accept Kelvora’s registration. Your PIN was not checked. Import your statements as files.',
    ),
    FINTS_PIN_INVALID: t('banking.connect.wrongPin', 'The bank rejected the login. Check name and PIN.'),
    FINTS_TAN_INVALID: t(
      'banking.connect.wrongTan',
      'The bank rejected the TAN. Begin again to get a new one.',
    ),
    FINTS_TAN_EXPIRED: t('banking.connect.lateTan', 'The TAN has expired. Begin again to get a new one.'),
    FINTS_RECONNECT: t('banking.connect.again', 'The connection has ended. Enter your PIN again.'),
    FINTS_BANK_SILENT: t('banking.connect.silent', 'The bank gives no answer. Try again later.'),
    FINTS_BUSY: t('banking.connect.busy', 'The bank is still answering. Wait a moment.'),
  }
  // FINTS_BANK_REFUSED with the message "This account is locked" is neither in the table nor ours,
  // so that message is shown as it is.
  const isOurs = code === 'FINTS_TRANSPORT_ERROR' || !message
  return (
    words[code] ??
    (isOurs ? t('banking.connect.offline', 'The server can’t be reached. Check your connection.') : message)
  )
}

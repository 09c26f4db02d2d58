import { plainName } from '../plainName'
import type { WriteNotificationMail } from './notificationMail'
import { quotedPrice } from './quotedPrice'
import { requestLanguage } from './requestLanguage'

/** `data.requestId` names a row of `gear_requests` that the sender has quoted, `data.token` opens the quote. */
const writeGearQuote: WriteNotificationMail = async ({ asCaller, senderUid, data }) => {
  const { requestId, token } = data
  if (typeof token !== 'string' || !/^[\w-]{43}$/.test(token)) return null
  const requests = asCaller
    .from('gear_requests')
    .select('requester_email, requester_language, status, currency, tax_rate, requested_items')
    .throwOnError()
  const people = asCaller.from('profiles').select('display_name, email').throwOnError()
  const [{ data: request }, { data: sender }] = await Promise.all([
    requests.eq('id', String(requestId)).eq('owner_user_id', senderUid).eq('source', 'public').maybeSingle(),
    people.eq('id', senderUid).maybeSingle(),
  ])
  if (!request?.requester_email || request.status !== 'quoted') return null
  const person = sender?.display_name || sender?.email
  const address = `{origin}/gq/${token}`
  const en = plainName(person, 'Somebody')
  const de = plainName(person, 'Jemand')
  const text = {
    en: {
      subject: `Your gear request: a quote from ${en}`,
      text: `${en} answers your request with a quote: ${quotedPrice(request, 'en')}. Read it, and accept or decline, here:\n\n${address}\n\nThe link works for 30 days. If you have not asked for gear, ignore this mail.`,
    },
    de: {
      subject: `Deine Gear-Anfrage: ein Angebot von ${de}`,
      text: `${de} beantwortet deine Anfrage mit einem Angebot: ${quotedPrice(request, 'de')}. Hier kannst du es lesen und annehmen oder ablehnen:\n\n${address}\n\nDer Link gilt 30 Tage. Wenn du kein Gear angefragt hast, ignoriere diese Mail.`,
    },
  }
  const language = requestLanguage(request, data)
  return { to: request.requester_email, texts: { en: text[language], de: text[language] } }
}
export default writeGearQuote

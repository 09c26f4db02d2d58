import { plainName } from '../plainName'
import type { WriteNotificationMail } from './notificationMail'
import { requestLanguage } from './requestLanguage'

/** `data.requestId` names a row of `gear_requests` that somebody without an account has agreed to. */
const writeGearChanged: WriteNotificationMail = async ({ asCaller, senderUid, data }) => {
  const requests = asCaller
    .from('gear_requests')
    .select('requester_email, requester_language, status, changed_at')
    .throwOnError()
  const people = asCaller.from('profiles').select('display_name, email').throwOnError()
  const [{ data: request }, { data: sender }] = await Promise.all([
    requests
      .eq('id', String(data.requestId))
      .eq('owner_user_id', senderUid)
      .eq('source', 'public')
      .maybeSingle(),
    people.eq('id', senderUid).maybeSingle(),
  ])
  if (!request?.requester_email || !request.changed_at || !['confirmed', 'active'].includes(request.status))
    return null
  const person = sender?.display_name || sender?.email
  const en = plainName(person, 'Somebody')
  const de = plainName(person, 'Jemand')
  const letter = {
    en: {
      subject: `Your gear: ${en} has changed something`,
      text: `${en} has changed what you rent.\n\nThe link to your quote, which you got by mail, always shows the gear, the days and the price as they are by now. If you don’t agree, answer ${en}.`,
    },
    de: {
      subject: `Dein Gear: ${de} hat etwas geändert`,
      text: `${de} hat geändert, was du mietest.\n\nDer Link zu deinem Angebot, den du per Mail bekommen hast, zeigt immer Gear, Tage und Preis, wie sie gerade sind. Wenn du nicht einverstanden bist, melde dich bei ${de}.`,
    },
  }[requestLanguage(request, data)]
  return { to: request.requester_email, texts: { en: letter, de: letter } }
}
export default writeGearChanged

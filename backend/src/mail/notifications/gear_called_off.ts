import { plainName, plainText } from '../plainName'
import type { WriteNotificationMail } from './notificationMail'
import { requestLanguage } from './requestLanguage'

/** `data.requestId` names a row of `gear_requests` that the sender has declined or canceled, for somebody without an account. */
const writeGearCalledOff: WriteNotificationMail = async ({ asCaller, senderUid, data }) => {
  const requests = asCaller
    .from('gear_requests')
    .select('requester_email, requester_language, project_title, status, halt_message')
    .throwOnError()
  const people = asCaller.from('profiles').select('display_name, email').throwOnError()
  const letters = asCaller.from('gear_request_messages').select('message').throwOnError()
  const id = String(data.requestId)
  const [{ data: request }, { data: sender }, { data: words }] = await Promise.all([
    requests.eq('id', id).eq('owner_user_id', senderUid).eq('source', 'public').maybeSingle(),
    people.eq('id', senderUid).maybeSingle(),
    letters
      .eq('request_id', id)
      .eq('sender_user_id', senderUid)
      .eq('type', 'cancellation')
      .order('created_at', { ascending: false })
      .limit(1),
  ])
  if (!request?.requester_email || !['declined', 'cancelled'].includes(request.status)) return null
  const person = sender?.display_name || sender?.email
  const reason = plainText(request.halt_message || words?.[0]?.message)
  const project = plainName(request.project_title, '')
  const en = plainName(person, 'Somebody')
  const de = plainName(person, 'Jemand')
  const text = {
    en: {
      subject: `The gear won’t come: ${en} has canceled`,
      text: [
        project ? `${en} can’t lend you the gear for “${project}”.` : `${en} can’t lend you the gear.`,
        reason && `${en} writes:\n\n${reason}`,
        'If you have not asked for gear, ignore this mail.',
      ],
    },
    de: {
      subject: `Das Gear kommt nicht: ${de} hat abgesagt`,
      text: [
        project
          ? `${de} kann dir das Gear für „${project}“ nicht leihen.`
          : `${de} kann dir das Gear nicht leihen.`,
        reason && `${de} schreibt:\n\n${reason}`,
        'Wenn du kein Gear angefragt hast, ignoriere diese Mail.',
      ],
    },
  }[requestLanguage(request, data)]
  const letter = { subject: text.subject, text: text.text.filter(Boolean).join('\n\n') }
  return { to: request.requester_email, texts: { en: letter, de: letter } }
}
export default writeGearCalledOff

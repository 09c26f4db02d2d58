import { plainName } from '../plainName'
import type { WriteNotificationMail } from './notificationMail'

/** `data.inviteId` names a row of `project_invites`; its own address gets the mail, whatever was asked for. */
const writeInvite: WriteNotificationMail = async ({ asCaller, senderUid, data }) => {
  const invites = asCaller.from('project_invites').select('id, project_id, email').throwOnError()
  const { data: invite } = await invites.eq('id', String(data.inviteId)).maybeSingle()
  if (!invite) return null
  const projects = asCaller.from('projects').select('project_name').throwOnError()
  const people = asCaller.from('profiles').select('display_name, email').throwOnError()
  const [project, sender] = await Promise.all([
    projects.eq('project_id', invite.project_id).maybeSingle(),
    people.eq('id', senderUid).maybeSingle(),
  ])
  const link = `{origin}/invites?id=${encodeURIComponent(invite.id)}`
  const name = project.data?.project_name
  const person = sender.data?.display_name || sender.data?.email
  const en = { person: plainName(person, 'Somebody'), project: plainName(name, 'a project') }
  const de = { person: plainName(person, 'Jemand'), project: plainName(name, 'einem Projekt') }
  return {
    to: invite.email,
    newsKind: 'invites',
    texts: {
      en: {
        subject: `${en.person} invited you to “${en.project}”`,
        text: `${en.person} would like to plan “${en.project}” with you in Kelvora. Open this link to accept or decline:\n\n${link}\n\nThe invitation is good for 7 days. If you know nobody of that name, ignore this mail.`,
      },
      de: {
        subject: `${de.person} lädt dich zu „${de.project}“ ein`,
        text: `${de.person} möchte „${de.project}“ mit dir in Kelvora planen. Öffne diesen Link, um anzunehmen oder abzulehnen:\n\n${link}\n\nDie Einladung gilt 7 Tage. Wenn du niemanden mit diesem Namen kennst, ignoriere diese Mail.`,
      },
    },
  }
}
export default writeInvite

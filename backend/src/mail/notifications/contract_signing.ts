import { isTimeZone } from '../../../../common/isTimeZone'
import { plainName } from '../plainName'
import type { Text } from '../texts'
import type { WriteNotificationMail } from './notificationMail'

const languages = ['en', 'de', 'fr', 'it'] as const
const locales = { en: 'en-GB', de: 'de-DE', fr: 'fr-FR', it: 'it-IT' }

/** `data.linkId` names a row of `contract_signing_links`, `data.token` opens it: the server knows only its hash. */
const writeContractSigning: WriteNotificationMail = async ({ asCaller, senderUid, data }) => {
  const { linkId, token } = data
  if (typeof token !== 'string' || !/^[\w-]{20,100}$/.test(token)) return null
  const links = asCaller
    .from('contract_signing_links')
    .select('email, expires_at, ended, signature, project:contract->formData->subject->>projectName')
    .throwOnError()
  const people = asCaller.from('profiles').select('display_name, email').throwOnError()
  const [{ data: link }, { data: sender }] = await Promise.all([
    links.eq('id', String(linkId)).maybeSingle(),
    people.eq('id', senderUid).maybeSingle(),
  ])
  if (!link || link.ended || link.signature || Date.parse(link.expires_at) < Date.now()) return null
  const language = languages.find((known) => known === data.language) ?? 'en'
  const address = `{origin}/sign/${token}?lang=${language}`
  // The time as the sender's screen names it.
  const end = new Date(link.expires_at).toLocaleString(locales[language], {
    day: 'numeric',
    month: 'long',
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    timeZoneName: 'short',
    timeZone: isTimeZone(data.timeZone) ? data.timeZone : 'UTC',
  })
  const person = sender?.display_name || sender?.email
  const texts: Record<(typeof languages)[number], Text> = {
    en: {
      subject: `A contract for “${plainName(link.project, 'Untitled')}”`,
      text: `${plainName(person, 'Somebody')} sends you a contract to read and sign. You need no account; your postal code or the password that you were told opens it:\n\n${address}\n\nThe link works until ${end}. If you know nobody of that name, ignore this mail.`,
    },
    de: {
      subject: `Ein Vertrag für „${plainName(link.project, 'Ohne Titel')}“`,
      text: `${plainName(person, 'Jemand')} schickt dir einen Vertrag zum Lesen und Unterschreiben. Du brauchst kein Konto; deine Postleitzahl oder das Passwort, das du bekommen hast, öffnet ihn:\n\n${address}\n\nDer Link gilt bis ${end}. Wenn du niemanden mit diesem Namen kennst, ignoriere diese Mail.`,
    },
    fr: {
      subject: `Un contrat pour « ${plainName(link.project, 'Sans titre')} »`,
      text: `${plainName(person, 'Quelqu’un')} vous envoie un contrat à lire et à signer. Aucun compte n’est nécessaire ; votre code postal ou le mot de passe que vous avez reçu l’ouvre :\n\n${address}\n\nLe lien est valable jusqu’au ${end}. Si vous ne connaissez personne de ce nom, ignorez ce message.`,
    },
    it: {
      subject: `Un contratto per «${plainName(link.project, 'Senza titolo')}»`,
      text: `${plainName(person, 'Qualcuno')} ti invia un contratto da leggere e firmare. Non serve un account; lo apre il tuo CAP o la password che hai ricevuto:\n\n${address}\n\nIl link vale fino al ${end}. Se non conosci nessuno con questo nome, ignora questa mail.`,
    },
  }
  // The mail has the language of the contract, whatever the recipient's screen speaks.
  return { to: link.email, texts: { en: texts[language], de: texts[language] } }
}
export default writeContractSigning

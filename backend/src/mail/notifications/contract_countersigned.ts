import { plainName } from '../plainName'
import type { Text } from '../texts'
import type { WriteNotificationMail } from './notificationMail'

const languages = ['en', 'de', 'fr', 'it'] as const

/**
 * `data.linkId` names a row of `contract_signing_links`. Whoever signed by it has no account in which they would see that
 * the other side has signed, too.
 */
const writeContractCountersigned: WriteNotificationMail = async ({ asCaller, data }) => {
  const { data: link } = await asCaller
    .from('contract_signing_links')
    .select(
      'email, ended, signature, countersignature, project:contract->formData->subject->>projectName, language:contract->>language',
    )
    .eq('id', String(data.linkId))
    .maybeSingle()
    .throwOnError()
  if (!link?.signature || !link.countersignature || link.ended) return null
  const language = languages.find((known) => known === link.language) ?? 'en'
  const { name } = link.countersignature as { name?: string }
  const texts: Record<(typeof languages)[number], Text> = {
    en: {
      subject: `Both sides have signed: “${plainName(link.project, 'Untitled')}”`,
      text: `${plainName(name, 'The other side')} has signed your contract, too. The link by which you signed shows it with both signatures.`,
    },
    de: {
      subject: `Beide Seiten haben unterschrieben: „${plainName(link.project, 'Ohne Titel')}“`,
      text: `${plainName(name, 'Die andere Seite')} hat deinen Vertrag auch unterschrieben. Der Link, über den du unterschrieben hast, zeigt ihn mit beiden Unterschriften.`,
    },
    fr: {
      subject: `Les deux parties ont signé : « ${plainName(link.project, 'Sans titre')} »`,
      text: `${plainName(name, 'L’autre partie')} a aussi signé votre contrat. Le lien par lequel vous avez signé le montre avec les deux signatures.`,
    },
    it: {
      subject: `Entrambe le parti hanno firmato: «${plainName(link.project, 'Senza titolo')}»`,
      text: `Anche ${plainName(name, 'l’altra parte')} ha firmato il tuo contratto. Il link con cui hai firmato lo mostra con entrambe le firme.`,
    },
  }
  // The mail has the language of the contract, whatever the recipient's screen speaks.
  return { to: link.email, texts: { en: texts[language], de: texts[language] } }
}
export default writeContractCountersigned

import { Send } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useContacts } from '@/core/contacts'
import { useQuery } from '@/core/query'
import { emailsOf, isCompany, looksLikeEmail, plainEmail, readEmail } from '@/data/contacts'
import { userProfileService } from '@/data/user/userProfileService'
import { useTranslation } from '@/i18n'
import { Badge, Button, Field, TypeaheadInput } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { rankMatches } from '@/shared/utils/searchUtils'

interface AskToConnectProps {
  /** Addresses of people whom the user has asked already. */
  knownEmails: readonly string[]
  problem: string
  isAsking: boolean
  /** The field for the user's own name, while nobody knows it. */
  nameField: ReactNode
  /** Answers whether the question was sent. */
  onAsk: (email: string) => Promise<boolean>
}

/** Somebody is asked by their address: contacts are at hand, and whoever has an account is named. */
export function AskToConnect({ knownEmails, problem, isAsking, nameField, onAsk }: AskToConnectProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const contacts = useContacts()
  const [text, setText] = useState('')
  const email = readEmail(text)
  const isWhole = looksLikeEmail(email)
  const { data: person } = useQuery({
    queryKey: ['public-profile', email],
    queryFn: () => userProfileService.searchUserByEmail(email),
    enabled: isWhole && !offline,
  })
  const people = contacts.flatMap((contact) => {
    const address = emailsOf(contact).find((own) => !knownEmails.includes(plainEmail(own)))
    if (!address || isCompany(contact) || contact.isProfileContact) return []
    return [{ id: contact.id, name: contact.name, detail: address, address }]
  })
  const fitting =
    text.trim() && !isWhole
      ? rankMatches(people, text, ({ name, address }) => [name, address]).slice(0, 6)
      : []
  let hint: ReactNode
  if (isWhole && person) {
    hint = (
      <>
        {person.displayName || email} <Badge>{t('contacts.connect.match', 'Platform Match')}</Badge>
      </>
    )
  } else if (isWhole && person === null) {
    hint = t(
      'contacts.connect.notRegistered',
      'Not a registered user: your question waits until they are one.',
    )
  }
  return (
    <form
      data-tour="ask-to-connect"
      onSubmit={async (event) => {
        event.preventDefault()
        if (await onAsk(email)) setText('')
      }}
    >
      <Field
        label={t('contacts.connect.email', 'Connect with somebody by email')}
        hint={hint}
        error={problem}
      >
        {(control) => (
          <TypeaheadInput
            {...control}
            inputMode="email"
            autoComplete="off"
            value={text}
            onChange={setText}
            suggestions={fitting}
            onSelect={({ address }) => setText(address)}
          />
        )}
      </Field>
      {nameField}
      <Button type="submit" icon={Send} busy={isAsking} disabledReason={offline}>
        {t('contacts.connect.ask', 'Ask')}
      </Button>
    </form>
  )
}

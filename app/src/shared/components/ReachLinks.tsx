import { MessageSquare, Phone } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { callLink, messageLink } from '@/shared/utils/phoneLinks'

interface ReachLinksProps {
  name: string
  phone: string | undefined
}

/** Rings somebody or writes to them, at the end of their row on phones. Without a number there is nothing. */
export function ReachLinks({ name, phone }: ReachLinksProps) {
  const { t } = useTranslation()
  return phone ? (
    <>
      <a
        href={messageLink(phone)}
        tabIndex={-1}
        aria-label={t('contacts.messageTo', 'Message to {name}', { name })}
      >
        <MessageSquare />
      </a>
      <a href={callLink(phone)} tabIndex={-1} aria-label={t('contacts.callName', 'Call {name}', { name })}>
        <Phone />
      </a>
    </>
  ) : null
}

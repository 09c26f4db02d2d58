import { getContacts, useContact } from '@/core/contacts'
import { customerSnapshotFromContact, type Home, hasMoved, movedTo } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'

interface MovedCustomerNoticeProps extends Pick<Quote, 'customerSnapshot'> {
  issuer: Home
  onChange: (fields: Partial<Quote>) => void
}

/** Asks about an address that is another one by now, as on a copy: by its postal code the customer opens the link. */
export function MovedCustomerNotice({ customerSnapshot, issuer, onChange }: MovedCustomerNoticeProps) {
  const { t } = useTranslation()
  const contact = useContact(customerSnapshot?.contactId)
  const inContacts = contact && customerSnapshotFromContact(contact, getContacts(), issuer)
  if (!inContacts || !hasMoved(customerSnapshot, inContacts)) return null
  const take = () => onChange({ customerSnapshot: { ...customerSnapshot, ...movedTo(inContacts) } })
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={take}>
          {t('invoices.doubt.takeAddress', 'Take it')}
        </Button>
      }
    >
      {t('invoices.doubt.otherAddress', 'Your contacts have another name or address for this customer.')}
    </Notice>
  )
}

/*
 * Shows the customer of a paper in a single block: the name, and below it the address joined by
 * commas. It reads the snapshot and not the address book, so it shows what the paper says. The
 * button appears if the parent passes a handler, and takes the focus while there is no name.
 */
import { useIssuer } from '@/core/companies'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { countryName } from '@/shared/utils/countries'
import { placeLine } from '@/shared/utils/placeLine'
import { Button } from '..'

interface CustomerSectionProps {
  customer: CustomerSnapshot | undefined
  /** Called when somebody wants to change the customer; without it nobody can. */
  onChange?: (() => void) | undefined
}

/** Who gets a paper, as it names them. */
export function CustomerSection({ customer, onChange }: CustomerSectionProps) {
  const { t, locale } = useTranslation()
  const home = useIssuer().countryCode
  // Without a customer each field is undefined, which leads to "Nobody yet" and an empty address
  // line.
  const { name, contact, street, postalCode, city, countryCode } = customer ?? {}
  // Named just for customers abroad: with an issuer in DE, "AT" is written out and "DE" is left
  // out.
  const country = countryCode && countryCode !== home ? countryName(countryCode, locale) : ''
  const address = [contact, street, placeLine({ postalCode, city, countryCode }), country]
  return (
    <section className="who" aria-label={t('invoices.customer.title', 'Customer')}>
      <div className="grow">
        <span className="caps">{t('invoices.customer.title', 'Customer')}</span>
        <b className="name">{name || t('invoices.customer.none', 'Nobody yet')}</b>
        <span className="secondary">{address.filter(Boolean).join(', ')}</span>
      </div>
      {onChange && (
        <Button variant={name ? 'quiet' : 'default'} autoFocus={!name} onClick={onChange}>
          {name ? t('invoices.customer.change', 'Change') : t('invoices.customer.choose', 'Choose customer')}
        </Button>
      )}
    </section>
  )
}

import { useCompanies, useIssuer } from '@/core/companies'
import { missingOfIssuer, renderImpressumText } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { BankCard } from './BankCard'
import { LookCard } from './LookCard'
import { NameCard } from './NameCard'
import { PapersCard } from './PapersCard'
import { TaxCard } from './TaxCard'
import { useIssuerForm } from './useIssuerForm'

/** What invoices and other papers say of the business that writes them. */
export default function IssuerSettings() {
  const { activeCompanyId } = useCompanies()
  return <Cards key={activeCompanyId} />
}

function Cards() {
  const { t, locale } = useTranslation()
  const form = useIssuerForm()
  const issuer = useIssuer()
  const words = {
    name: t('accounting.issuer.missingName', 'name'),
    address: t('accounting.issuer.missingAddress', 'address'),
    taxNumber: t('accounting.issuer.missingTaxNumber', 'tax number or VAT ID'),
  }
  const missing = new Intl.ListFormat(locale).format(missingOfIssuer(issuer).map((part) => words[part]))
  const notice = renderImpressumText(issuer, issuer.language)
  return (
    <>
      {missing && (
        <Notice tone="warning">
          {t('accounting.issuer.missing', 'Before your first invoice: {missing}.', { missing })}
        </Notice>
      )}
      <NameCard form={form} />
      <TaxCard form={form} />
      <BankCard form={form} />
      <LookCard form={form} />
      <PapersCard form={form} />
      {notice && (
        <p className="muted">
          {t('accounting.issuer.notice', 'At the foot of your papers:')} {notice}
        </p>
      )}
    </>
  )
}

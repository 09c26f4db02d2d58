/*
 * Shows the details of the active business as five cards, or a notice in their place while the
 * issuer is away. Cards creates one draft and passes it to all five, so a choice in one card can
 * change another, as the legal form, country and tax status do. What is missing and the text at
 * the foot of papers are worked out from useIssuer and not from the draft.
 */
import { useEffect } from 'react'
import { useCompanies, useIssuer } from '@/core/companies'
import { openHistory } from '@/core/records'
import { missingOfIssuer, renderImpressumText } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useAwayWords } from '@/shared/components/sales'
import { useIssuerForm } from '@/shared/hooks/documents/useIssuerForm'
import { eventBus } from '@/shared/services/eventBus'
import { BankCard } from './BankCard'
import { LookCard } from './LookCard'
import { NameCard } from './NameCard'
import { PapersCard } from './PapersCard'
import { TaxCard } from './TaxCard'

/** What invoices and other papers say of the business that writes them. */
export default function IssuerSettings() {
  const { t } = useTranslation()
  const { activeCompanyId } = useCompanies()
  const { isAway } = useIssuer()
  const away = useAwayWords()
  // The key starts new Cards for each company. Without it, the draft of the company before would
  // live on after a switch and could be written to the next one.
  if (!isAway) return <Cards key={activeCompanyId} />
  return (
    <Notice
      tone="warning"
      actions={
        isAway === 'locked' && (
          <Button onClick={() => eventBus.publish('encryption:unlock')}>
            {t('encryption.unlock', 'Unlock')}
          </Button>
        )
      }
    >
      {away[isAway]}
    </Notice>
  )
}

/**
 * The form and the history are opened under this one name, so both mean the same entries. As a
 * constant of the module it also needs no place among the dependencies of the effect.
 */
const history = 'business'

function Cards() {
  const { t, locale } = useTranslation()
  const form = useIssuerForm(history)
  // The history is open just as long as the cards are mounted; the cleanup closes it on leaving
  // the page and on a change of company.
  useEffect(() => {
    openHistory(history)
    return () => openHistory(null)
  }, [])
  const issuer = useIssuer()
  const words = {
    name: t('accounting.issuer.missingName', 'name'),
    address: t('accounting.issuer.missingAddress', 'address'),
    taxNumber: t('accounting.issuer.missingTaxNumber', 'tax number or VAT ID'),
  }
  // A part without a word in the list above adds nothing, since flatMap flattens the empty array
  // away. In English, name and taxNumber give "name and tax number or VAT ID". With nothing
  // missing the result is the empty string, and the warning stays away.
  const missing = new Intl.ListFormat(locale).format(
    missingOfIssuer(issuer).flatMap((part) => words[part as keyof typeof words] ?? []),
  )
  // Written in the language of the issuer and not in that of the screen, because it shows what
  // stands on the papers.
  const notice = renderImpressumText(issuer, issuer.language)
  return (
    <>
      {missing && (
        <Notice tone="warning">
          {t('accounting.issuer.missing', 'Before your first invoice: {missing}.', {
            // An abbreviation has its own dot.
            missing: missing.replace(/\.$/, ''),
          })}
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

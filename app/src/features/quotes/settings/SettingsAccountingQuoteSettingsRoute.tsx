import { paymentMethodName } from '@common/sales/quoteWords'
import { patchProfile, useCompanies } from '@/core/companies'
import { businessYear } from '@/core/invoices'
import { useQuoteSettings } from '@/core/quotes'
import { formatQuoteNumber, paymentMethods, type QuoteSettings } from '@/data/quotes'
import { useTranslation } from '@/i18n'
import { Checkbox, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { TermsField } from '../editor/TermsField'
import { TemplatesCard } from '../templates/TemplatesCard'
import './SettingsAccountingQuoteSettingsRoute.css'

/** What new quotes begin with, and what private customers read. */
export default function SettingsAccountingQuoteSettingsRoute() {
  const { activeCompanyId } = useCompanies()
  return <Cards key={activeCompanyId} companyId={activeCompanyId} />
}

function Cards({ companyId }: { companyId: string | null }) {
  const { t, locale } = useTranslation()
  const { values, set } = useDraft<QuoteSettings>(useQuoteSettings(), {
    name: null,
    savesItself: true,
    save: (_, whole) => patchProfile({ preferences: { quoteSettings: whole } }, companyId),
  })
  const { myRate } = values
  const year = businessYear()
  const validity = t('quotes.settings.validity', 'Valid for so many days')
  const prefix = t('quotes.settings.prefix', 'Numbers begin with')
  const markup = t('quotes.settings.markup', 'Markup on what others supply')
  const percent = (field: keyof QuoteSettings['myRate'], label: string) => (
    <AmountField
      label={label}
      suffix="%"
      value={myRate[field]}
      format={formatQuantity}
      onChange={(value) => set({ myRate: { ...myRate, [field]: Math.max(0, value ?? 0) } })}
    />
  )
  return (
    <>
      <SettingsCard title={t('quotes.settings.new', 'New quotes')}>
        <SettingsRow title={validity}>
          <AmountField
            className="narrow"
            aria-label={validity}
            value={values.validityDays}
            read={readQuantity}
            format={formatQuantity}
            onChange={(days) =>
              days !== null && set({ validityDays: Math.min(365, Math.max(0, Math.round(days))) })
            }
          />
        </SettingsRow>
        <SettingsRow title={prefix} description={formatQuoteNumber(1, year, values.numberPrefix)}>
          <TextField
            className="narrow"
            aria-label={prefix}
            value={values.numberPrefix}
            onChange={(text) =>
              set({
                numberPrefix: text
                  .toUpperCase()
                  .replace(/[^A-Z0-9-]/g, '')
                  .slice(0, 12),
              })
            }
          />
        </SettingsRow>
        <SettingsRow
          title={markup}
          description={t('quotes.settings.markupText', 'Customers with a markup of their own get that.')}
        >
          <AmountField
            className="narrow"
            aria-label={markup}
            suffix="%"
            value={values.markupPercent}
            format={formatQuantity}
            onChange={(value) => set({ markupPercent: Math.max(0, value ?? 0) })}
          />
        </SettingsRow>
      </SettingsCard>
      <TemplatesCard />
      <SettingsCard
        title={t('quotes.settings.myRate', 'My rate')}
        text={t('quotes.settings.myRateText', 'For the line in the crew that says “This is me”.')}
      >
        <div className="quote-rate">
          <AmountField
            label={t('quotes.crew.dayRate', 'Day rate')}
            value={myRate.dayRate}
            onChange={(value) => set({ myRate: { ...myRate, dayRate: Math.max(0, value ?? 0) } })}
          />
          <AmountField
            label={t('quotes.crew.baseHours', 'Hours a day')}
            value={myRate.baseHours}
            read={readQuantity}
            format={formatQuantity}
            onChange={(value) =>
              set({ myRate: { ...myRate, baseHours: Math.min(24, Math.max(0, value ?? 0)) } })
            }
          />
          {percent('overtimePercent', t('quotes.settings.overtime', 'Overtime'))}
          {percent('nightPercent', t('quotes.settings.night', 'Night'))}
          {percent('sundayPercent', t('quotes.settings.sunday', 'Sunday'))}
          {percent('holidayPercent', t('quotes.settings.holiday', 'Holiday'))}
        </div>
      </SettingsCard>
      <SettingsCard title={t('quotes.settings.terms', 'Terms')}>
        <TermsField id={values.termsId} onChange={(termsId) => set({ termsId })} />
      </SettingsCard>
      <SettingsCard
        title={t('quotes.settings.consumers', 'Private customers')}
        text={t('quotes.settings.consumersText', 'They read this before they accept.')}
      >
        <div className="quote-consumers">
          {paymentMethods.map((method) => (
            <Checkbox
              key={method}
              checked={values.paymentMethods.includes(method)}
              onChange={(isOn) =>
                set({
                  paymentMethods: paymentMethods.filter((known) =>
                    known === method ? isOn : values.paymentMethods.includes(known),
                  ),
                })
              }
            >
              {paymentMethodName(method, locale)}
            </Checkbox>
          ))}
          <TextArea
            className="whole"
            label={t('quotes.settings.limits', 'Where you do not deliver')}
            rows={2}
            value={values.deliveryLimits}
            onChange={(deliveryLimits) => set({ deliveryLimits })}
          />
        </div>
      </SettingsCard>
    </>
  )
}

import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { isInBooksOf, useCompanyScope } from '@/core/companies'
import { removeRecord, useRecords } from '@/core/records'
import type { Quote } from '@/data/records/customerQuotes'
import { type QuoteTemplate, quoteTemplates } from '@/data/records/quoteTemplates'
import { useTranslation } from '@/i18n'
import { DeleteButton, IconButton } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useDeletion } from '@/shared/hooks/forms/useDeletion'
import { compareTexts } from '@/shared/utils/compareTexts'
import { TemplateNameDialog } from './TemplateNameDialog'

/** The templates of the company that writes a quote; without a quote, of the one whose books are open. */
export function useQuoteTemplates(quote?: Pick<Quote, 'companyId'>): readonly QuoteTemplate[] {
  const { scope } = useCompanyScope()
  const all = useRecords(quoteTemplates)
  const own = quote ? all.filter(isInBooksOf(quote)) : scope(all)
  return own.toSorted((one, other) => compareTexts(one.name, other.name))
}

export function TemplatesCard() {
  const { t, tPlural } = useTranslation()
  const templates = useQuoteTemplates()
  const [renamed, setRenamed] = useState<QuoteTemplate | null>(null)
  const remove = useDeletion()
  return (
    <SettingsCard
      title={t('quotes.templates.title', 'Templates')}
      text={t('quotes.templates.how', 'The menu of each quote has “Save as template”.')}
    >
      {templates.map((template) => (
        <SettingsRow
          key={template.id}
          title={template.name}
          description={tPlural('quotes.templates.lines', template.contents.lineItems?.length ?? 0, {
            one: '{count} line',
            other: '{count} lines',
          })}
        >
          <IconButton
            icon={Pencil}
            label={t('quotes.templates.rename', 'Rename template')}
            onClick={() => setRenamed(template)}
          />
          <DeleteButton
            label={t('quotes.templates.delete', 'Delete template')}
            onDelete={() => remove(template.name, () => removeRecord(quoteTemplates, template.id))}
          />
        </SettingsRow>
      ))}
      {renamed && <TemplateNameDialog from={{ template: renamed }} onClose={() => setRenamed(null)} />}
    </SettingsCard>
  )
}

import { saveAsTemplate } from '@/core/quotes'
import { projectNameOf } from '@/core/quotes/projectNameOf'
import { updateRecord } from '@/core/records'
import type { Quote } from '@/data/records/customerQuotes'
import { type QuoteTemplate, quoteTemplates } from '@/data/records/quoteTemplates'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { nowIso } from '@/shared/utils/plain'

interface TemplateNameDialogProps {
  /** The quote that becomes a template, or a template that gets another name. */
  from: { quote: Quote } | { template: QuoteTemplate }
  onClose: () => void
}

/** Asks how a template of quotes is called. */
export function TemplateNameDialog({ from, onClose }: TemplateNameDialogProps) {
  const { t } = useTranslation()
  const name =
    'template' in from
      ? from.template.name
      : projectNameOf(from.quote) || from.quote.customerSnapshot?.name || ''
  const form = useDraft(
    { id: 'template' in from ? from.template.id : 'new', name },
    {
      name: null,
      check: (values) => ({ name: !values.name.trim() && t('quotes.templates.needsName', 'Write a name.') }),
      save: (_, values) => {
        if ('template' in from) {
          updateRecord(quoteTemplates, from.template.id, { name: values.name.trim(), updatedAt: nowIso() })
          return
        }
        saveAsTemplate(from.quote, values.name)
        showToast({
          type: 'success',
          message: t('quotes.templates.saved', 'Saved. “New quote” offers it from now on.'),
        })
      },
    },
  )
  return (
    <FormDialog
      form={form}
      title={
        'template' in from
          ? t('quotes.templates.rename', 'Rename template')
          : t('quotes.templates.save', 'Save as template')
      }
      description={
        'quote' in from &&
        t(
          'quotes.templates.text',
          'With lines, crew, terms and texts, but without customer, project and days.',
        )
      }
      onClose={onClose}
    >
      <TextField label={t('quotes.templates.name', 'Name')} autoFocus {...form.field('name')} />
    </FormDialog>
  )
}

import { invoiceTexts } from '@/core/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

/** What mail and paper say around the lines, with everything that they name. */
export function TemplatePreview({ invoice }: { invoice: Invoice }) {
  const { t } = useTranslation()
  const names = {
    subject: t('invoices.editor.template.slot.subject', 'Subject'),
    intro: t('invoices.editor.template.slot.intro', 'Beginning'),
    dueDateSentence: t('invoices.editor.template.slot.dueDateSentence', 'Until when'),
    paymentTerms: t('invoices.editor.template.slot.paymentTerms', 'Terms of payment'),
    footer: t('invoices.editor.template.slot.footer', 'Foot'),
    signatureLine: t('invoices.editor.template.slot.signatureLine', 'End'),
  }
  const texts = invoiceTexts(invoice)
  const slots = (Object.keys(names) as (keyof typeof names)[]).filter((slot) => texts[slot])
  if (!slots.length) {
    return (
      <p className="muted">
        {t(
          'invoices.editor.template.none',
          'The usual words. Your own ones stand in the accounting settings.',
        )}
      </p>
    )
  }
  return (
    <dl className="texts">
      {slots.map((slot) => (
        <div key={slot}>
          <dt>{names[slot]}</dt>
          <dd>{texts[slot]}</dd>
        </div>
      ))}
    </dl>
  )
}

import { useState } from 'react'
import { updateRecord } from '@/core/records'
import { templateSlots, templateVariables } from '@/data/companies'
import { type InvoiceTemplate, invoiceTemplates } from '@/data/records/invoiceTemplates'
import { useTranslation } from '@/i18n'
import { FormDialog, TextArea, TextField } from '@/shared/components'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface TemplateFormProps {
  /** A template without an id is a new one. */
  template: Partial<InvoiceTemplate>
  isGone: boolean
  onAdd: (fields: Omit<InvoiceTemplate, 'id'>) => void
  onClose: () => void
}

export function TemplateForm({ template, isGone, onAdd, onClose }: TemplateFormProps) {
  const { t, locale } = useTranslation()
  const [language, setLanguage] = useState<'de' | 'en'>(locale)
  const form = useDraft(template, {
    name: 'textTemplate',
    check: ({ name }) => ({ name: !name?.trim() && t('accounting.templates.needsName', 'Write the name.') }),
    save: (changes, whole) => {
      const isKnown = template.id && updateRecord(invoiceTemplates, template.id, changes)
      if (!isKnown) onAdd(whole)
    },
  })
  const { values, set, field } = form
  const labels: Readonly<Record<(typeof templateSlots)[number], string>> = {
    subject: t('accounting.templates.subject', 'Subject'),
    intro: t('accounting.templates.intro', 'Before the lines'),
    dueDateSentence: t('accounting.templates.dueDate', 'When to pay'),
    paymentTerms: t('accounting.templates.paymentTerms', 'Payment terms'),
    footer: t('accounting.templates.footer', 'At the end'),
    signatureLine: t('accounting.templates.signature', 'Closing'),
  }
  return (
    <FormDialog
      form={form}
      isGone={isGone}
      title={t('accounting.templates.formTitle', 'Text template')}
      onClose={onClose}
    >
      <TextField label={t('accounting.templates.name', 'Name')} {...field('name')} />
      <LanguageChoice
        label={t('accounting.issuer.language', 'Language')}
        value={language}
        onChange={setLanguage}
      />
      {templateSlots.map((slot) => (
        <TextArea
          key={`${slot}-${language}`}
          lang={language}
          label={labels[slot]}
          rows={slot === 'subject' ? 1 : 2}
          value={values.slots?.[slot]?.[language]}
          onChange={(text) =>
            set(({ slots }) => ({ slots: { ...slots, [slot]: { ...slots?.[slot], [language]: text } } }))
          }
        />
      ))}
      <p className="muted">
        {t('accounting.templates.variables', 'Filled in by itself:')}{' '}
        {templateVariables.map((name) => `{{${name}}}`).join(' ')}
      </p>
    </FormDialog>
  )
}

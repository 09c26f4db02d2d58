/*
 * Edits the mail of one stage in German and English within a single draft. Both fields read and
 * write the language chosen at the moment, so switching it shows other text and loses none.
 * Nothing reaches the settings until the form saves; then the whole template goes to the model.
 * The buttons put placeholders into whichever field had the focus last.
 */
import { useRef, useState } from 'react'
import { type MahnungTemplate, templateOf } from '@/data/dunning'
import { useTranslation } from '@/i18n'
import { Button, FormDialog, TextArea, TextField } from '@/shared/components'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { generateId } from '@/shared/utils/generateId'
import { insertAtCaret } from '@/shared/utils/insertAtCaret'
import type { DunningSettingsModel } from './useDunningSettingsModel'

/**
 * These names go into the text in braces, so they are part of what is stored and must not be
 * translated.
 */
const variables = ['invoiceNumber', 'customerName', 'stageName'] as const
type Slot = 'subject' | 'body'

interface TemplateDialogProps {
  model: DunningSettingsModel
  stageIndex: number
}

/** Own words for the mail of a stage. What is empty is written by the application. */
export function TemplateDialog({ model, stageIndex }: TemplateDialogProps) {
  const { t, locale } = useTranslation()
  const [language, setLanguage] = useState<'de' | 'en'>(locale)
  // Kept in state so that a new template has the same id on each render; it is used if the stage
  // has none yet.
  const [begun] = useState<MahnungTemplate>(() => ({ id: generateId(), stageIndex, subject: {}, body: {} }))
  const form = useDraft<MahnungTemplate>(templateOf(model.config.templates, stageIndex) ?? begun, {
    name: 'mahnungTemplate',
    // submitTemplate replaces the stage's template outright, so it needs the whole one rather than
    // a part.
    save: (_, whole) => model.submitTemplate(whole),
  })
  // A click on a button takes the focus from the field, so the field has to be remembered. Before
  // any focus it is the body.
  const last = useRef<Slot>('body')
  const subject = useRef<HTMLInputElement>(null)
  const body = useRef<HTMLTextAreaElement>(null)
  const { values, set } = form
  // Changes one language of one field: a German subject becomes { subject: { ...now.subject, de:
  // text } }, and the English one stays.
  const write = (slot: Slot, text: string) => set((now) => ({ [slot]: { ...now[slot], [language]: text } }))
  // For stageName it inserts {stageName} at the caret of the last field, in the language shown.
  const insert = (name: string) => {
    const field = last.current === 'subject' ? subject.current : body.current
    write(last.current, insertAtCaret(field, values[last.current][language] ?? '', `{${name}}`))
  }
  const names = {
    invoiceNumber: t('dunning.external.number', 'Invoice number'),
    customerName: t('invoices.list.customer', 'Customer'),
    stageName: t('dunning.letter.stage', 'Stage'),
  }
  const slot = (name: Slot) => ({
    lang: language,
    value: values[name][language] ?? '',
    onFocus: () => {
      last.current = name
    },
    onChange: (text: string) => write(name, text),
  })
  return (
    <FormDialog form={form} title={model.config.stages[stageIndex]?.name ?? ''} onClose={model.closeTemplate}>
      <LanguageChoice
        label={t('accounting.issuer.language', 'Language')}
        value={language}
        onChange={setLanguage}
      />
      <TextField ref={subject} label={t('dunning.send.subject', 'Subject')} {...slot('subject')} />
      <TextArea ref={body} label={t('dunning.send.text', 'Text')} rows={8} {...slot('body')} />
      <div className="line">
        <span className="muted">{t('dunning.settings.insert', 'Insert:')}</span>
        {variables.map((name) => (
          <Button key={name} size="sm" onClick={() => insert(name)}>
            {names[name]}
          </Button>
        ))}
      </div>
      <p className="muted">
        {t('dunning.settings.templateText', 'What you leave empty is written for you, with all amounts.')}
      </p>
    </FormDialog>
  )
}

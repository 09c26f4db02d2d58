import { contractTypeOf } from '@/core/quotes'
import { useTranslation } from '@/i18n'
import { Select, TextArea, TextField } from '@/shared/components'
import { LanguageChoice } from '@/shared/components/LanguageChoice'
import { EditorSection } from '@/shared/components/sales'
import { TermsField } from './TermsField'
import type { QuoteModel } from './useQuoteModel'
import './QuoteTexts.css'

/** What the quote says around its lines. */
export function QuoteTexts({ model: { quote, isReadOnly: disabled, set } }: { model: QuoteModel }) {
  const { t } = useTranslation()
  const { publicNotes = '', poNumber = '', language = 'de' } = quote
  const languageLabel = t('quotes.texts.language', 'Language of the quote')
  return (
    <EditorSection
      id="quote-texts"
      title={t('quotes.texts.title', 'Texts and terms')}
      detail={publicNotes.split('\n')[0] ?? ''}
      isOpen={!!publicNotes}
    >
      <div className="quote-texts">
        <TextArea
          className="whole"
          label={t('quotes.texts.letter', 'Letter above the lines')}
          value={publicNotes}
          disabled={disabled}
          onChange={(text) => set({ publicNotes: text })}
        />
        <TermsField
          id={quote.agbAttachmentId}
          quote={quote}
          disabled={disabled}
          onChange={(agbAttachmentId) => set({ agbAttachmentId })}
        />
        <TextField
          label={t('quotes.texts.reference', "Customer's reference")}
          value={poNumber}
          disabled={disabled}
          onChange={(text) => set({ poNumber: text.slice(0, 64) })}
        />
        <Select
          label={t('quotes.texts.contract', 'What it is')}
          value={contractTypeOf(quote)}
          disabled={disabled}
          options={[
            { value: 'mietvertrag' as const, label: t('quotes.texts.rental', 'Rental of gear') },
            { value: 'werkvertrag' as const, label: t('quotes.texts.service', 'Service') },
            { value: 'mixed' as const, label: t('quotes.texts.mixed', 'Both') },
          ]}
          onChange={(value) => set({ contractType: value })}
        />
        <div className="ui-label">
          <span className="cap">{languageLabel}</span>
          <LanguageChoice
            label={languageLabel}
            value={language}
            onChange={(value) => !disabled && set({ language: value })}
          />
        </div>
      </div>
    </EditorSection>
  )
}

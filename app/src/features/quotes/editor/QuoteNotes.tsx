import { updateRecord } from '@/core/records'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { EditorSection, NotesField } from '@/shared/components/sales'

/** Notes for oneself, which stay open in every status. */
export function QuoteNotes({ quote: { id, notes = '' } }: { quote: Quote }) {
  const { t } = useTranslation()
  const annotate = (text: string) =>
    void updateRecord(
      customerQuotes,
      id,
      { notes: text },
      { description: t('quotes.editor.step', 'Edit quote'), history: id },
    )
  return (
    <EditorSection
      title={t('invoices.editor.notes.heading', 'Internal notes')}
      detail={t('invoices.editor.notes.notPrinted', 'Not printed')}
      isOpen={!!notes}
    >
      <NotesField value={notes} onChange={annotate} />
    </EditorSection>
  )
}

/*
 * Turns pasted text into a quote and hands it to `onRead`. Two readings compete: the one made here
 * from the text at every change, and one by an AI, which comes with an import or from the button
 * in the dialog. The AI's reading is stored with the text it belongs to and counts just as long as
 * the field holds exactly that text. The summary and the unread lines follow whichever reading
 * counts.
 */
import { useDeferredValue, useMemo, useRef, useState } from 'react'
import { aiIntegration } from '@/core/ai'
import { type AiImportRow, manualQuotePromptInstructions, readImportedQuote, readQuoteJson } from '@/data/ai'
import type { ParsedRentalQuote } from '@/data/records/project-sections/parsedRentalQuote'
import { readQuoteText } from '@/data/rental-quotes'
import { useTranslation } from '@/i18n'
import { Button, CopyButton, Dialog, TextArea } from '@/shared/components'
import { ReadWithAi } from '@/shared/components/ai/ReadWithAi'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { formatSum } from '@/shared/utils/readAmount'
import { Unread } from './Unread'

interface PasteQuoteDialogProps {
  /** What an assistant has read already. */
  imported: AiImportRow | null
  onRead: (quote: ParsedRentalQuote) => void
  onClose: () => void
}

/** What an AI elsewhere has answered to our prompt may be pasted as well. */
const readQuote = (text: string): ParsedRentalQuote => readQuoteJson(text) ?? readQuoteText(text)

/** Takes a quote as it was copied out of a mail or a PDF, and shows at once what of it is understood. */
export default function PasteQuoteDialog({ imported, onRead, onClose }: PasteQuoteDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  // Read once, when the dialog opens; an import that arrives later in the prop is not taken up.
  const [read, setRead] = useState<{ text: string; quote: ParsedRentalQuote; missedLines?: number } | null>(
    () => imported && readImportedQuote(imported),
  )
  // Kept across renders and passed to each AI request of this dialog, so a repeated request gets
  // the same map. Changes to it draw nothing anew.
  const answers = useRef(new Map<string, object>())
  const [text, setText] = useState(read?.text ?? '')
  // Lets typing go ahead of the parsing. The preview may lag a moment behind the field, which is
  // why "Compare" reads the current text again instead of taking `own`.
  const latest = useDeferredValue(text)
  const own = useMemo(() => readQuote(latest), [latest])
  // One more letter in the field switches to the local reading; taking it out again brings the
  // AI's reading back.
  const quote = read?.text === text ? read.quote : own
  const { items, unread, subtotal, total } = quote
  // A subtotal of 0 still counts, just null or undefined falls through to the total.
  const sum = subtotal ?? total
  // The notice about missed lines goes away together with the reading it belongs to.
  const missedLines = (read?.text === text && read.missedLines) || 0
  const { leave, question } = useAskBeforeLeaving({ isChanged: useIsChanged(text), onClose })
  return (
    <Dialog
      isOpen
      isDraft
      width={760}
      title={t('rentalQuote.paste', 'Paste quote')}
      onClose={() => leave()}
      summary={
        items.length > 0 &&
        [
          tPlural('rentalQuote.lines', items.length, { one: '{count} line', other: '{count} lines' }),
          sum !== null && formatSum(sum, locale),
        ]
          .filter(Boolean)
          .join(', ')
      }
      actions={
        <>
          <Button onClick={() => leave()}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            variant="primary"
            disabled={!items.length}
            onClick={() => onRead(read?.text === text ? read.quote : readQuote(text))}
          >
            {t('rentalQuote.compare', 'Compare')}
          </Button>
        </>
      }
    >
      <TextArea
        label={t('rentalQuote.text', 'Lines of the quote')}
        hint={t(
          'rentalQuote.textHint',
          'Copy them out of the mail or the PDF: one item a line, with its prices',
        )}
        rows={10}
        value={text}
        onChange={setText}
      />
      <ReadWithAi
        disabled={!text.trim()}
        read={async (signal) => {
          const answer = await aiIntegration.extractQuote(text, signal, answers.current)
          // Without an answer, or once cancelled, the reading shown so far stays.
          if (!answer || signal.aborted) return
          const { missedLines = 0, ...quote } = answer
          // `text` is the one that was sent. If somebody has typed on meanwhile, it no longer
          // equals the field and this answer isn't shown.
          setRead({ text, quote, missedLines })
        }}
        again={
          missedLines > 0 &&
          tPlural('rentalQuote.missed', missedLines, {
            one: '{count} line couldn’t be read by the AI. It was read without it.',
            other: '{count} lines couldn’t be read by the AI. They were read without it.',
          })
        }
      />
      {!text && (
        <div className="line flex-wrap">
          <CopyButton text={manualQuotePromptInstructions} label={t('ai.quote.copy', 'Copy prompt')} />
          <small className="muted grow basis-56">
            {t(
              'ai.quote.copyText',
              'Any AI assistant can read the quote as well: give it this prompt with the quote, and paste its answer here.',
            )}
          </small>
        </div>
      )}
      <Unread lines={unread} />
      {question}
    </Dialog>
  )
}

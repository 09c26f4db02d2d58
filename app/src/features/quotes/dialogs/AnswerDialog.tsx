import {
  applySelections,
  companionsOf,
  computeQuoteTotals,
  isDecided,
  optionsToAdd,
  type QuoteLine,
  withCompanions,
} from '@common/sales/quotes'
import { useState } from 'react'
import { AnsweredMeanwhile, acceptByHand, declineByHand } from '@/core/quotes'
import { linesToChoose, sortQuoteLines } from '@/data/quotes'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, Notice, Select, TextArea } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { reportWarn } from '@/shared/services/logger'
import { currencyUnit } from '@/shared/utils/readAmount'

interface AnswerDialogProps {
  quote: Quote
  answer: 'accepted' | 'declined'
  onClose: () => void
}

/** Notes what the customer has said by telephone, in a mail or on paper. */
export function AnswerDialog({ quote, answer, onClose }: AnswerDialogProps) {
  const { t, locale } = useTranslation()
  const [alternatives, setAlternatives] = useState<Record<string, string>>({})
  const [options, setOptions] = useState<readonly string[]>([])
  const [reason, setReason] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [fault, setFault] = useState('')
  const lines = linesToChoose(sortQuoteLines(quote.lineItems))
  const nameOf = (line: QuoteLine) =>
    [line, ...companionsOf(lines, line)]
      .map(({ description = '' }) => description.split('\n')[0] ?? '')
      .join(' + ')
  const groups = [
    ...new Set(lines.flatMap(({ kind, alternativeGroupId: id }) => (kind === 'alternative' && id) || [])),
  ]
  const optional = optionsToAdd(lines)
  const selections = withCompanions(lines, { alternatives, options })
  const isWhole = answer === 'declined' || isDecided(lines, selections)
  const { total } = computeQuoteTotals(quote, { lineItems: applySelections(lines, selections) })
  const isAccepted = answer === 'accepted'
  const title = isAccepted
    ? t('quotes.answer.accept', 'Mark as accepted')
    : t('quotes.answer.decline', 'Mark as declined')
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: reason.trim() !== '',
    isBusy,
    onClose,
  })
  const save = async () => {
    setIsBusy(true)
    setFault('')
    try {
      if (isAccepted) await acceptByHand(quote, selections)
      else await declineByHand(quote, reason.trim())
      release()
      onClose()
    } catch (error) {
      reportWarn({ message: 'An answer was not noted', error, source: 'AnswerDialog' })
      setFault(
        error instanceof AnsweredMeanwhile
          ? t('quotes.answer.meanwhile', 'The customer has just answered at the link. That answer stands.')
          : t(
              'quotes.answer.offline',
              'The link of this quote has to end first, so that nobody answers twice. That needs a network.',
            ),
      )
    } finally {
      setIsBusy(false)
    }
  }
  return (
    <Dialog
      isOpen
      isDraft
      title={title}
      summary={isAccepted && isWhole && `${formatSum(total, locale)} ${currencyUnit(quote.currency)}`}
      onClose={() => leave()}
      onSubmit={() => isWhole && !isBusy && void save()}
      actions={
        <>
          <Button onClick={() => leave()} disabled={isBusy}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant="primary"
            busy={isBusy}
            disabledReason={isWhole ? undefined : t('quotes.answer.first', 'Say what the customer chose')}
          >
            {title}
          </Button>
        </>
      }
    >
      {fault && <Notice tone="warning">{fault}</Notice>}
      {isAccepted ? (
        <>
          {groups.map((group, index) => (
            <Select
              key={group}
              label={t('quotes.lines.choice', 'Choice {number}', { number: index + 1 })}
              value={alternatives[group] ?? ''}
              options={[
                { value: '', label: t('quotes.answer.choose', 'Choose one') },
                ...lines
                  .filter(({ alternativeGroupId }) => alternativeGroupId === group)
                  .map((line) => ({ value: line.id, label: nameOf(line) })),
              ]}
              onChange={(id) =>
                setAlternatives(({ [group]: _, ...others }) => (id ? { ...others, [group]: id } : others))
              }
            />
          ))}
          {optional.map((line) => (
            <Checkbox
              key={line.id}
              checked={options.includes(line.id)}
              onChange={(isOn) =>
                setOptions((known) =>
                  isOn ? [...known, line.id] : known.filter((other) => other !== line.id),
                )
              }
            >
              {nameOf(line)}
            </Checkbox>
          ))}
          {!groups.length && !optional.length && (
            <p>{t('quotes.answer.plain', 'The customer takes the quote as it is.')}</p>
          )}
        </>
      ) : (
        <TextArea label={t('quotes.answer.reason', 'Reason')} rows={3} value={reason} onChange={setReason} />
      )}
      {question}
    </Dialog>
  )
}

import { groupBy } from '@common/groupBy'
import {
  applySelections,
  companionsOf,
  computeQuoteTotals,
  isDecided,
  optionsToAdd,
  toInvoiceLine,
  withCompanions,
} from '@common/sales/quotes'
import { lineNet } from '@common/sales/totals'
import { useState } from 'react'
import { type SigningProblem, signQuote } from '@/core/quotes'
import { freeLinesOfQuote, linesToChoose } from '@/data/quotes'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { type Translate, useTranslation } from '@/i18n'
import { Checkbox, FormDialog, Notice, Select, SignatureUpload, TextField } from '@/shared/components'
import { FreeLinesNotice } from '@/shared/components/sales'
import { formatCurrency } from '@/shared/utils/currency'
import './SignQuoteDialog.css'

const problemText = (t: Translate, problem: SigningProblem): string => {
  if (problem === 'changed')
    return t('quoteSteps.sign.changed', 'The quote has just changed. Read it again before it is signed.')
  if (problem === 'undecided') return t('quoteSteps.sign.undecided', 'A choice is missing.')
  if (problem === 'freibleibend')
    return t('quoteSteps.sign.notBinding', 'This quote only names a price. Make it binding first.')
  return t('quoteSteps.sign.closed', 'This quote can no longer be signed.')
}

/** The customer chooses and signs at this screen. */
export function SignQuoteDialog({ quote, onClose }: { quote: Quote; onClose: () => void }) {
  const { t } = useTranslation()
  const { status = 'draft', customerSnapshot, currency = 'EUR' } = quote
  const lineItems = linesToChoose(quote.lineItems)
  const [name, setName] = useState(customerSnapshot?.contact || customerSnapshot?.name || '')
  const [image, setImage] = useState<string | null>(null)
  const [hasAgreed, setHasAgreed] = useState(false)
  const [alternatives, setAlternatives] = useState<Readonly<Record<string, string>>>({})
  const [options, setOptions] = useState<readonly string[]>([])
  const [problem, setProblem] = useState('')
  const [isSaving, setIsSaving] = useState(false)
  const selections = withCompanions(lineItems, { alternatives, options })
  const { total } = computeQuoteTotals(quote, { lineItems: applySelections(lineItems, selections) })
  const consent = t('quoteSteps.sign.consent', 'I accept this quote for {total}.', {
    total: formatCurrency(total, currency),
  })
  const nameOf = (line: QuoteLineItem) =>
    [line, ...companionsOf(lineItems, line)]
      .map(
        (one) =>
          `${(one.description ?? '').split('\n')[0]}, ${formatCurrency(lineNet(toInvoiceLine(one)), currency)}`,
      )
      .join(' + ')
  const groups = groupBy(
    lineItems.filter(({ kind }) => kind === 'alternative'),
    ({ alternativeGroupId = '' }) => alternativeGroupId,
  )
  const missing = !isDecided(lineItems, selections)
    ? t('quoteSteps.sign.undecided', 'A choice is missing.')
    : !name.trim() || !image
      ? t('quoteSteps.sign.needs', 'Name and signature are needed.')
      : !hasAgreed
        ? t('quoteSteps.sign.needsConsent', 'The customer has to agree.')
        : undefined
  const sign = async () => {
    setIsSaving(true)
    const signing = { signerName: name.trim(), signatureImage: image, consent, selections }
    const refusal = await signQuote(quote, signing)
      .then((answer) => answer && problemText(t, answer))
      .catch(() => t('quoteSteps.sign.failed', 'The signature was not saved. Try again.'))
    setIsSaving(false)
    setProblem(refusal ?? '')
    return !refusal
  }
  return (
    <FormDialog
      title={t('quoteSteps.sign.title', 'Sign on this screen')}
      description={t('quoteSteps.sign.text', 'The signature stands for the quote as it is now.')}
      form={{ isChanged: !!image || options.length > 0, submit: sign, isSaving }}
      action={t('quoteSteps.sign.action', 'Sign')}
      disabledReason={missing}
      onClose={onClose}
    >
      <div className="sign-quote">
        {status === 'draft' && <FreeLinesNotice lines={freeLinesOfQuote(quote)} />}
        {[...groups].map(([group, lines], index) => (
          <Select
            key={group}
            label={t('quoteSteps.sign.choice', 'Choice {number}', { number: index + 1 })}
            placeholder={t('quotes.answer.choose', 'Choose one')}
            value={alternatives[group] ?? null}
            options={lines.map((line) => ({ value: line.id, label: nameOf(line) }))}
            onChange={(id) => setAlternatives({ ...alternatives, [group]: id })}
          />
        ))}
        {optionsToAdd(lineItems).map((line) => (
          <Checkbox
            key={line.id}
            checked={options.includes(line.id)}
            onChange={(isOn) =>
              setOptions(isOn ? [...options, line.id] : options.filter((id) => id !== line.id))
            }
          >
            {nameOf(line)}
          </Checkbox>
        ))}
        <TextField label={t('quoteSteps.sign.name', 'Name')} value={name} onChange={setName} />
        <SignatureUpload
          label={t('quoteSteps.sign.signature', 'Signature')}
          signature={image}
          onChangeSignature={setImage}
          countsStrokes
        />
        <Checkbox checked={hasAgreed} onChange={setHasAgreed}>
          {consent}
        </Checkbox>
        {problem && <Notice tone="error">{problem}</Notice>}
      </div>
    </FormDialog>
  )
}

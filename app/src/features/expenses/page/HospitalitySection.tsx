import { Signature } from 'lucide-react'
import { useState } from 'react'
import {
  getBewirtungComplianceWarnings,
  isBewirtungCategory,
  tipBesideTotal,
  withTipInTotal,
  withTipOfTotal,
} from '@/data/billing'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Hospitality } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice, TextArea, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { Fields } from '../Fields'
import { SignDialog } from './SignDialog'
import type { ExpenseModel } from './useExpenseModel'

interface HospitalitySectionProps {
  model: ExpenseModel
  categories: readonly ExpenseCategory[]
}

/** What the tax office asks for beside the receipt of a restaurant. It is never locked. */
export function HospitalitySection({
  model: { expense, isDraft, set },
  categories,
}: HospitalitySectionProps) {
  const { t, locale } = useTranslation()
  const [isSigning, setIsSigning] = useState(false)
  const { bewirtung = {}, categoryId, vendor } = expense
  const branch = isBewirtungCategory(categoryId, categories)
  const { deductibilityPct = 100 } = categories.find(({ id }) => id === categoryId) ?? {}
  const missingTip = isDraft ? tipBesideTotal(expense) : 0
  const tipped = withTipInTotal(expense)
  const untaxed = withTipOfTotal(expense)
  const warnings = getBewirtungComplianceWarnings(expense, categories, t)
  const note = (fields: Partial<Hospitality>) =>
    set({ bewirtung: { ...bewirtung, ...(branch && { branch }), ...fields } })
  return (
    <section className="grid gap-3">
      <h2>
        {t('expenses.hospitality.title', 'Hospitality')}{' '}
        <span className="muted">
          {t('expenses.hospitality.share', '{percent}% deductible', { percent: String(deductibilityPct) })}
        </span>
      </h2>
      <Fields>
        <TextField
          label={t('expenses.hospitality.occasion', 'Occasion')}
          value={bewirtung.occasion}
          onChange={(occasion) => note({ occasion })}
        />
        <TextField
          label={t('expenses.hospitality.place', 'Place')}
          placeholder={vendor}
          value={bewirtung.place}
          onChange={(place) => note({ place })}
        />
        <TextArea
          className="whole"
          rows={2}
          label={t('expenses.hospitality.attendees', 'Everyone at the table')}
          value={bewirtung.attendees}
          onChange={(attendees) => note({ attendees })}
        />
        <AmountField
          label={t('expenses.hospitality.tip', 'Tip')}
          suffix={currencyUnit(expense.currencyOriginal)}
          hint={t('expenses.hospitality.tipHint', 'The total is what was paid, with the tip.')}
          value={bewirtung.tip}
          onChange={(tip) => note({ tip: tip ?? undefined })}
        />
        <Checkbox
          checked={bewirtung.isTipPrinted === true}
          onChange={() => note({ isTipPrinted: !bewirtung.isTipPrinted })}
        >
          {t('expenses.hospitality.tipPrinted', 'The tip is printed on the receipt')}
        </Checkbox>
        {missingTip !== 0 && (
          <Button
            className="whole"
            disabledReason={
              tipped
                ? undefined
                : t('expenses.hospitality.tipNeeds', 'Enter the total and its VAT first: a tip has none.')
            }
            onClick={() => tipped && set(tipped)}
          >
            {missingTip > 0
              ? t('expenses.hospitality.addTip', 'Add {amount} to the total', {
                  amount: formatSum(missingTip, locale),
                })
              : t('expenses.hospitality.removeTip', 'Take {amount} off the total', {
                  amount: formatSum(0 - missingTip, locale),
                })}
          </Button>
        )}
        {missingTip > 0 && untaxed && (
          <Button className="whole" variant="quiet" onClick={() => set(untaxed)}>
            {t('expenses.hospitality.tipIncluded', 'It is in the total already')}
          </Button>
        )}
      </Fields>
      {bewirtung.signature && (
        <img
          className="signature"
          src={bewirtung.signature}
          alt={t('expenses.hospitality.signature', 'Bewirtungsbeleg signature')}
        />
      )}
      {warnings.length > 0 && (
        <Notice tone="warning" title={t('expenses.hospitality.warnings', 'You can save without this:')}>
          {warnings.map(({ key, message }) => (
            <p key={key}>{message}</p>
          ))}
        </Notice>
      )}
      <p className="line">
        <Checkbox
          checked={bewirtung.isSigned === true}
          onChange={() => note({ isSigned: !bewirtung.isSigned })}
        >
          {t('expenses.hospitality.attest', 'I confirm that this is right')}
        </Checkbox>
        <span className="grow" />
        <Button icon={Signature} onClick={() => setIsSigning(true)}>
          {t('expenses.hospitality.sign', 'Sign')}
        </Button>
      </p>
      {isSigning && (
        <SignDialog
          signature={bewirtung.signature}
          onSign={(signature) => note({ signature, isSigned: true })}
          onClose={() => setIsSigning(false)}
        />
      )}
    </section>
  )
}

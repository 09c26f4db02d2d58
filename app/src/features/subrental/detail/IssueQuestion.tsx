import { useRef } from 'react'
import type { PaperDoubts } from '@/core/rental'
import type { TaxTreatment } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { type ChangedBill, taxTreatmentOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import {
  formatSum,
  useTaxDoubtWords,
  useTaxTreatmentName,
  useUnprintableWords,
} from '@/shared/components/sales'
import { currencyUnit } from '@/shared/utils/readAmount'

/** What to do with the invoice that somebody has asked for. */
export type IssueWay = 'asItWas' | 'anew' | 'withoutAddress' | 'asTaxed' | 'usualTax'

interface IssueQuestionProps extends PaperDoubts {
  rental: RentalTransaction
  isQuote: boolean
  onChoose: (way: IssueWay) => void
  /** Opens the form, where the renter stands first. */
  onEdit: () => void
  onClose: () => void
}

/** Asked before a paper says something that nobody can take back without another one. */
export function IssueQuestion({
  rental,
  isQuote,
  changed,
  tax,
  isWithoutAddress,
  unprintable,
  onChoose,
  onEdit,
  onClose,
}: IssueQuestionProps) {
  if (changed) return <ChangedQuestion {...{ rental, changed, onChoose, onClose }} />
  if (isWithoutAddress) return <AddressQuestion {...{ unprintable, onChoose, onEdit, onClose }} />
  return tax && <TaxQuestion {...{ rental, isQuote, tax, onChoose, onClose }} />
}

interface ChangedQuestionProps extends Pick<IssueQuestionProps, 'rental' | 'onChoose' | 'onClose'> {
  changed: ChangedBill
}

function ChangedQuestion({ rental, changed, onChoose, onClose }: ChangedQuestionProps) {
  const { t, locale } = useTranslation()
  const { number, before, now, isKept } = changed
  const money = (amount: number) => `${formatSum(amount, locale)} ${currencyUnit(rental.currency)}`
  return (
    <Dialog
      isOpen
      title={t('subrentals.issued.title', '{number} is not up to date', { number })}
      onClose={onClose}
      actions={
        <>
          {isKept ? (
            <Button onClick={() => onChoose('asItWas')}>
              {t('subrentals.issued.again', 'Get it as it was')}
            </Button>
          ) : (
            <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          )}
          <Button variant="primary" onClick={() => onChoose('anew')}>
            {t('subrentals.issued.anew', 'Cancel it and write a new one')}
          </Button>
        </>
      }
    >
      <p>
        {before === now
          ? t(
              'subrentals.issued.sameSum',
              'Renter, days or gear have changed since. The sum is the same: {now}.',
              { now: money(now) },
            )
          : t('subrentals.issued.sums', 'It asks for {before}. By now the sub-rental comes to {now}.', {
              before: money(before),
              now: money(now),
            })}
      </p>
      <p className="secondary">
        {t(
          'subrentals.issued.text',
          'An invoice that went out never changes. A cancellation takes it back, and a new one follows. Each gets its own number: send both.',
        )}
      </p>
    </Dialog>
  )
}

function AddressQuestion({
  unprintable,
  onChoose,
  onEdit,
  onClose,
}: Pick<IssueQuestionProps, 'unprintable' | 'onChoose' | 'onEdit' | 'onClose'>) {
  const { t } = useTranslation()
  const unprintableWords = useUnprintableWords()
  // Whoever presses Enter at once must not issue it without.
  const safeChoice = useRef<HTMLButtonElement>(null)
  return (
    <Dialog
      isOpen
      title={t('subrentals.addressless.title', 'An invoice without an address?')}
      onClose={onClose}
      initialFocus={safeChoice}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button onClick={() => onChoose('withoutAddress')}>
            {t('subrentals.addressless.goOn', 'Leave it out')}
          </Button>
          <Button ref={safeChoice} variant="primary" onClick={onEdit}>
            {t('subrentals.addressless.enter', 'Enter it')}
          </Button>
        </>
      }
    >
      {unprintable.length > 0 && <p>{unprintableWords(unprintable)}</p>}
      <p>
        {t(
          'subrentals.addressless.text',
          'Above 250 €, an invoice has to say who gets it: name, street, postal code and city.',
        )}
      </p>
    </Dialog>
  )
}

interface TaxQuestionProps extends Pick<IssueQuestionProps, 'rental' | 'isQuote' | 'onChoose' | 'onClose'> {
  tax: NonNullable<PaperDoubts['tax']>
}

function TaxQuestion({ rental, isQuote, tax: { doubt, usual }, onChoose, onClose }: TaxQuestionProps) {
  const { t } = useTranslation()
  const treatmentName = useTaxTreatmentName()
  const taxWords = useTaxDoubtWords(isQuote ? 'quote' : 'invoice')
  const current = taxTreatmentOf(rental) ?? 'standard'
  const nameOf = (treatment: TaxTreatment) => {
    // Neither shows any: what differs is the reason.
    if (current !== 'standard' && usual !== 'standard') return treatmentName(treatment)
    return treatment === 'standard'
      ? t('invoices.doubt.withTax', 'Show VAT')
      : t('invoices.doubt.withoutTax', 'Show no VAT')
  }
  return (
    <Dialog
      isOpen
      title={t('subrentals.tax.title', 'Is the VAT right?')}
      onClose={onClose}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button onClick={() => onChoose('asTaxed')}>{nameOf(current)}</Button>
          <Button onClick={() => onChoose('usualTax')}>{nameOf(usual)}</Button>
        </>
      }
    >
      <p>{taxWords[doubt]}</p>
      {doubt === 'taxedAbroad' && (
        <p className="secondary">
          {t(
            'subrentals.tax.abroad',
            'Businesses abroad mostly pay VAT at home. A vehicle that is hired for up to 30 days is taxed where it is handed over.',
          )}
        </p>
      )}
    </Dialog>
  )
}

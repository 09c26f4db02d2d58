/*
 * Edits how an asset left the business and shows the resulting gain or loss while the form is
 * being filled in. `stored` turns the saved disposal, or defaults for a new one, into the form's
 * values; useDraft keeps the edits on top of them. `read` turns those values back into a disposal,
 * both for the preview and for saving, so the two cannot differ. The caller gets the disposal
 * along with whether the gear should be deleted too.
 */
import { useMemo, useState } from 'react'
import { useIssuer } from '@/core/companies'
import {
  type AssetInBooks,
  afaInputsFromGear,
  disposalReasonName,
  disposalReasons,
  previewDisposal,
} from '@/data/billing'
import { isSmallOn, usualVatRateOf, vatChoicesOf } from '@/data/companies'
import type { AssetDisposal } from '@/data/records/fixedAssets'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { formatSum } from '@/shared/components/sales'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'

interface DisposalDialogProps {
  asset: AssetInBooks
  /** The day to begin with, where gear was deleted without a word about its disposal. */
  day?: string | undefined
  /** It stands under "Owned Gear", from where it can be planned and lent. */
  isListed?: boolean
  /**
   * `leavesGear` is true only if the item is listed, its day has come, it was not kept privately
   * and the switch is on.
   */
  onSave: (disposal: AssetDisposal, leavesGear: boolean) => void
  onClose: () => void
}

/** How something left the business, with what that means for its books. */
export function DisposalDialog({ asset, day, isListed = false, onSave, onClose }: DisposalDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const { vatStatus } = useIssuer()
  const today = useToday()
  const { disposal, opening } = asset.item
  const { quantity, dates } = afaInputsFromGear(asset.item)
  // ISO days sort as text in order of time, so the last one is the latest purchase. Units bought
  // on several days leave together, which cannot happen before the last of them was there.
  const bought = dates.toSorted().at(-1) ?? ''
  // The earliest day allowed. With an opening as of 2025 and a purchase on 2024-07-01, "2025"
  // sorts after the day and the result is 2025-01-01. With a purchase on 2025-03-01, "2025" sorts
  // before it, being its beginning, and the purchase day stands.
  const first = opening && `${opening.asOfYear}` > bought ? `${opening.asOfYear}-01-01` : bought
  // Kept from the first render, so the proposed day does not move when `today` or `day` changes
  // while the dialog is open.
  const [proposedDay] = useState(day ?? today)
  // What is recorded wins over the defaults, field by field. A price of null means that none was
  // written yet, which is not the same as a sale for 0. Deleting the gear is preselected for a new
  // disposal only, so that editing an old one does not delete anything unasked.
  const stored = useMemo(
    () => ({
      id: asset.id,
      date: disposal?.date ?? proposedDay,
      reason: disposal?.reason ?? ('sold' as AssetDisposal['reason']),
      proceedsNet: disposal?.proceedsNet ?? null,
      vatRate:
        disposal?.vatRate ?? (isSmallOn(vatStatus, proposedDay) ? 0 : usualVatRateOf(vatStatus.country)),
      isInvoiced: disposal?.isInvoiced ?? false,
      leavesGear: !disposal,
    }),
    [asset.id, disposal, proposedDay, vatStatus],
  )
  // Price, VAT rate and invoice mark belong to a sale; they are dropped for any other reason, even
  // if they were filled in before the reason changed. A missing price counts as 0 for the preview,
  // while the check below keeps it from being saved.
  const read = ({ date, reason, proceedsNet, vatRate, isInvoiced }: typeof stored): AssetDisposal =>
    reason === 'sold'
      ? { date, reason, proceedsNet: proceedsNet ?? 0, vatRate, ...(isInvoiced && { isInvoiced }) }
      : { date, reason }
  // What somebody keeps for themselves can still go on a shoot, and so can what is sold next week.
  const canLeaveGear = ({ date, reason }: typeof stored) =>
    isListed && reason !== 'withdrawn_private' && date <= today
  const form = useDraft(stored, {
    name: 'assetDisposal',
    // A falsy entry means that the field is fine. Days compare as text, and `first` itself is
    // allowed. The price must be 0 or more: 0 passes, null and negative amounts do not, and
    // neither does NaN, since the comparison is negated.
    check: ({ date, reason, proceedsNet }) => ({
      date:
        (!date && t('assets.disposal.needsDate', 'Choose the day.')) ||
        (date < first &&
          t('assets.disposal.tooEarly', 'The books know it only since {date}.', { date: formatDate(first) })),
      proceedsNet:
        reason === 'sold' &&
        !(proceedsNet !== null && proceedsNet >= 0) &&
        t('assets.disposal.needsProceeds', 'Write what the sale brought.'),
    }),
    // The switch keeps its value while it is hidden. If it was on and the reason then becomes a
    // private withdrawal, asking `canLeaveGear` again makes this false, and the gear stays.
    save: (_, values) => onSave(read(values), canLeaveGear(values) && values.leavesGear),
  })
  const { values, field } = form
  // Follows the chosen day and not today, as the status may differ between the two. It decides on
  // the label of the price and on whether a VAT rate can be chosen.
  const isSmallBusiness = isSmallOn(vatStatus, values.date || today)
  // Worked out from the unsaved values on each render. Without a day there is no preview.
  const result = values.date ? previewDisposal(asset, read(values)) : undefined
  const money = (amount: number) => `${formatSum(amount, locale)} €`
  // The sign moves into the wording: a result of -250 reads as a loss of 250. Exactly 0 is worded
  // as a gain.
  const outcome =
    result &&
    (result.gainLoss < 0
      ? t('assets.disposal.lossOf', 'Book value {value}, loss {amount}', {
          value: money(result.restbuchwert),
          amount: money(-result.gainLoss),
        })
      : t('assets.disposal.gainOf', 'Book value {value}, gain {amount}', {
          value: money(result.restbuchwert),
          amount: money(result.gainLoss),
        }))
  return (
    <FormDialog
      form={form}
      title={t('assets.disposal.title', 'Record disposal — {name}', { name: asset.name })}
      summary={outcome}
      onClose={onClose}
    >
      <div className="asset-fields">
        <Select
          label={t('assets.disposal.reason', 'Reason')}
          options={disposalReasons.map((value) => ({ value, label: disposalReasonName(t, value) }))}
          {...field('reason')}
        />
        <DayField label={t('assets.disposal.date', 'Left on')} {...field('date')} />
        {values.reason === 'sold' && (
          <>
            <AmountField
              label={
                isSmallBusiness
                  ? t('assets.disposal.price', 'Price')
                  : t('assets.disposal.priceNet', 'Price without VAT')
              }
              suffix="€"
              {...field('proceedsNet')}
            />
            {!isSmallBusiness && (
              <Select
                label={t('assets.disposal.vat', 'VAT %')}
                options={vatChoicesOf(vatStatus.country, values.vatRate).map((value) => ({
                  value,
                  label: `${value}`,
                }))}
                {...field('vatRate')}
              />
            )}
            <ToggleSwitch
              className="whole"
              label={t('assets.disposal.invoiced', 'Already on an invoice here')}
              checked={values.isInvoiced}
              onChange={() => form.set({ isInvoiced: !values.isInvoiced })}
            />
          </>
        )}
        {canLeaveGear(values) && (
          <ToggleSwitch
            className="whole"
            label={t('assets.disposal.leavesGear', 'Also delete it under “Owned Gear”')}
            checked={values.leavesGear}
            onChange={() => form.set({ leavesGear: !values.leavesGear })}
          />
        )}
        {quantity > 1 && (
          <p className="whole secondary">
            {tPlural('assets.disposal.units', quantity, {
              one: '{count} unit leaves.',
              other:
                'All {count} units leave together. If only some do, first make these an item of their own.',
            })}
          </p>
        )}
      </div>
    </FormDialog>
  )
}

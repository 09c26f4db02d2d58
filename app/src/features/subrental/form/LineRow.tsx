/*
 * Draws one line of a rental as a SortableItem: a single button on a phone, a row of fields
 * elsewhere. Warnings, name and sum are worked out once from the props and used by both forms. The
 * row keeps no state: each edit goes out through the actions with the id of the line, and the new
 * values come back as props. A line that follows a project can still be selected, opened and
 * duplicated, but its values are locked.
 */
import { Copy, Ellipsis, GripVertical, Link2, Pencil, ShieldAlert, Trash2, TriangleAlert } from 'lucide-react'
import { memo } from 'react'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { dailyAmountOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Checkbox, IconButton, Menu } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { SortableItem } from '@/shared/components/SortableItem'
import { formatPrice, formatSum, readPrice } from '@/shared/components/sales'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { LineQuantity } from './LineQuantity'

/**
 * What a row can ask of the form. Each call names its line by id, so a single object can serve all
 * rows. That object has to stay the same between drawings: memo compares props by identity, and a
 * new one each time would draw hundreds of rows again.
 */
export interface LineActions {
  /**
   * The patch holds just the edited field. An emptied quantity arrives as the key with undefined
   * as its value, so undefined means "no number" here and not "unchanged".
   */
  change: (id: string, patch: Partial<RentalTransactionItem>) => void
  open: (id: string) => void
  duplicate: (id: string) => void
  remove: (id: string) => void
  select: (id: string) => void
}

interface LineRowProps {
  line: RentalTransactionItem
  /**
   * Shown under the name together with the note, but gives way to a warning about missing units.
   */
  serial: string
  /** How many units are free, where not all can go on these days. */
  free: number | null
  /** How many units all lines of this item need together. */
  wanted: number
  /** How many units went out, where the line has fewer and not all are back. */
  out: number
  /** Why the insurance wouldn't pay for all of the line. */
  coverGap: string
  /**
   * Turned into undefined when false, which leaves data-selected out. React would write false as
   * the text "false", and a style for the bare attribute would still match it.
   */
  isSelected: boolean
  isPhone: boolean
  actions: LineActions
}

/** A line of the form. Of hundreds, only the one that changes is drawn again. */
export const LineRow = memo(function LineRow({
  line,
  serial,
  free,
  wanted,
  out,
  coverGap,
  isSelected,
  isPhone,
  actions,
}: LineRowProps) {
  const { t, locale } = useTranslation()
  // Price and discount fall back to 0 for the arithmetic, but quantity stays undefined, since a
  // line without a number is something else than one with 0.
  const { id, name = '', quantity, price = 0, discount = 0, note, linked_from_project: isLinked } = line
  const nameless = t('subrentals.form.nameless', 'Without a name')
  const title = name || nameless
  // Units still out come before units that are free. With 5 out it says "Stays at 5 until all are
  // back"; with none out, 6 wanted and 2 free it says "6 wanted, 2 free on these days". Free is
  // compared with null because 0 free units must warn as well.
  const lack = out
    ? t('subrentals.form.stillOut', 'Stays at {count} until all are back', { count: out })
    : free === null
      ? ''
      : t('subrentals.form.free', '{wanted} wanted, {count} free on these days', { wanted, count: free })
  // All that is out is charged for, as in the total beside the lines.
  const sum = formatSum(dailyAmountOf(out ? { ...line, quantity: out } : line), locale)
  // Shared by both forms of the row. The gap in the insurance can stand beside either the warning
  // or the serial and note; filter drops whichever of those two is empty, so no lone comma is
  // left.
  const below = (
    <small className="clip">
      {lack && (
        <span className="attention">
          <TriangleAlert aria-hidden="true" />
          {lack}
        </span>
      )}{' '}
      {coverGap && (
        <span>
          <ShieldAlert className="attention" aria-hidden="true" />
          {coverGap}
        </span>
      )}{' '}
      {!lack && <span>{[serial, note].filter(Boolean).join(', ')}</span>}
    </small>
  )
  // A phone gets no fields, checkbox or menu: pressing the row opens the line. The key differs
  // from that of the wide row, so React builds the item anew when the width changes instead of
  // reusing it with other children.
  if (isPhone) {
    return (
      // Groups are dragged past it.
      <SortableItem key="phone" as="li" id={id} isFixed>
        <button type="button" className="subrental-line" onClick={() => actions.open(id)}>
          <b>{quantity === undefined ? '' : `${formatQuantity(quantity, locale)}×`}</b>
          <span className="what">
            <span className="clip">{title}</span>
            {below}
          </span>
          <span className="sum">
            <b>{sum}</b>
            <small>
              {discount
                ? t('subrentals.form.off', '{discount}% off {price}', {
                    discount: formatQuantity(discount, locale),
                    price: formatPrice(price, locale),
                  })
                : t('subrentals.form.aDay', 'a day')}
            </small>
          </span>
        </button>
      </SortableItem>
    )
  }
  // Adds the name of the line to a label, as in "Quantity, Tarn K6", since the same fields repeat
  // in each row.
  const named = (label: string) => `${label}, ${title}`
  // The drag listeners sit on the grip alone, so that pressing or selecting text in a field
  // doesn't move the line. An emptied price or discount is stored as 0; a discount of 0 is shown
  // as an empty field.
  return (
    <SortableItem as="li" id={id} isFixed={!!isLinked}>
      {({ listeners }) => (
        <div className="subrental-line" data-selected={isSelected || undefined}>
          <Checkbox
            checked={isSelected}
            aria-label={t('subrentals.form.select', 'Select {name}', { name: title })}
            onChange={() => actions.select(id)}
          />
          {isLinked ? (
            <Link2 aria-label={t('subrentals.form.linked', 'Follows its project')} />
          ) : (
            <button
              type="button"
              className="grip"
              aria-label={t('subrentals.form.move', 'Move {name}', { name: title })}
              {...listeners}
            >
              <GripVertical />
            </button>
          )}
          <LineQuantity
            className="quantity"
            aria-label={named(t('subrentals.form.quantity', 'Quantity'))}
            placeholder="–"
            line={line}
            onChange={(patch) => actions.change(id, patch)}
          />
          <span className="what">
            <input
              className="ui-bare-input"
              aria-label={t('subrentals.form.item', 'Item')}
              placeholder={nameless}
              value={name}
              readOnly={isLinked}
              onChange={(event) => actions.change(id, { name: event.target.value })}
            />
            {below}
          </span>
          <AmountField
            className="price"
            aria-label={named(t('subrentals.form.dayPrice', 'Price a day'))}
            value={price}
            read={readPrice}
            format={formatPrice}
            disabled={isLinked}
            onFocus={(event) => event.target.select()}
            onChange={(value) => actions.change(id, { price: value ?? 0 })}
          />
          <AmountField
            className="discount"
            aria-label={named(t('subrentals.form.discount', 'Discount'))}
            value={discount || null}
            read={readQuantity}
            format={formatQuantity}
            suffix="%"
            disabled={isLinked}
            onFocus={(event) => event.target.select()}
            onChange={(value) => actions.change(id, { discount: value ?? 0 })}
          />
          <b className="sum">{sum}</b>
          <Menu
            trigger={
              <IconButton size="sm" icon={Ellipsis} label={named(t('ui.list.more', 'More actions'))} />
            }
            items={[
              {
                label: t('subrentals.form.details', 'Note, group and bar code'),
                icon: Pencil,
                onSelect: () => actions.open(id),
              },
              {
                label: t('subrentals.duplicate', 'Duplicate'),
                icon: Copy,
                onSelect: () => actions.duplicate(id),
              },
              !isLinked && {
                label: t('subrentals.delete', 'Delete'),
                icon: Trash2,
                danger: true,
                // A linked line puts false in place of this entry, so it can't be deleted from
                // here.
                onSelect: () => actions.remove(id),
              },
            ]}
          />
        </div>
      )}
    </SortableItem>
  )
})

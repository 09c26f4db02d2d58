import { type ClipboardEvent, type KeyboardEvent, useState } from 'react'
import { mostUnits, serialsIn, unitValues, withUnitCount, withUnitValue } from '@/data/owned-gear'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Button, Notice, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { isComposing } from '@/shared/utils/isComposing'
import type { GearFormPart } from './gearForm'

/** Hundreds of fields take long to draw. */
const shownAtOnce = 30

const nothingLeft = { place: 0, leftOver: [] }

/** Serial number and purchase date of each unit. Enter leads to the next number; several pasted ones fill several units. */
export function UnitFields({ item, set }: GearFormPart) {
  const { t, tPlural } = useTranslation()
  const [showsAll, setShowsAll] = useState(false)
  const serials = unitValues(item, 'serial')
  const dates = unitValues(item, 'purchaseDate')
  const shown = showsAll ? serials : serials.slice(0, shownAtOnce)
  /** Pasted numbers for which the item had no units, and the place of the first one. */
  const [{ place, leftOver }, setLeft] = useState<{ place: number; leftOver: readonly string[] }>(nothingLeft)
  const write = (
    field: 'serial' | 'purchaseDate',
    first: number,
    texts: readonly string[],
    count = serials.length,
  ) =>
    set((values) => {
      const fields: Partial<OwnedGearItem> =
        count > serials.length ? withUnitCount({ id: '', ...values }, count) : {}
      for (const [index, text] of texts.slice(0, count - first).entries())
        Object.assign(fields, withUnitValue({ id: '', ...values, ...fields }, field, first + index, text))
      return fields
    })
  // Somebody may have added units by hand since.
  const wanted = Math.min(mostUnits, Math.max(serials.length, place + leftOver.length))
  const toNext = (event: KeyboardEvent<HTMLInputElement>, index: number) => {
    if (event.key !== 'Enter' || isComposing(event)) return
    const next = event.currentTarget
      .closest('.units-of-item')
      ?.querySelector<HTMLInputElement>(`[data-serial="${index + 1}"]`)
    if (!next) return
    event.preventDefault()
    next.focus()
  }
  const paste = (event: ClipboardEvent, index: number) => {
    const pasted = serialsIn(event.clipboardData.getData('text'))
    if (pasted.length < 2) return
    event.preventDefault()
    write('serial', index, pasted)
    setLeft({ place: serials.length, leftOver: pasted.slice(serials.length - index) })
  }
  return (
    <section className="units-of-item">
      <div className="unit captions" aria-hidden="true">
        <span />
        <span>{t('ownedGear.serialNumber', 'Serial number')}</span>
        <span>{t('ownedGear.purchaseDate', 'Purchase date')}</span>
      </div>
      {shown.map((serial, index) => {
        const unit = { number: index + 1 }
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a unit is its place
          <div key={index} className="unit">
            <span className="muted">{serials.length > 1 && index + 1}</span>
            <TextField
              aria-label={t('ownedGear.serialOf', 'Serial number of unit {number}', unit)}
              autoComplete="off"
              enterKeyHint={index + 1 < shown.length ? 'next' : 'done'}
              data-serial={index}
              value={serial}
              onChange={(text) => write('serial', index, [text])}
              onKeyDown={(event) => toNext(event, index)}
              onPaste={(event) => paste(event, index)}
            />
            <DayField
              aria-label={t('ownedGear.purchaseDateOf', 'Purchase date of unit {number}', unit)}
              value={dates[index]?.slice(0, 10)}
              onChange={(day) => write('purchaseDate', index, [day])}
            />
          </div>
        )
      })}
      {shown.length < serials.length && (
        <Button size="sm" onClick={() => setShowsAll(true)}>
          {t('ownedGear.showUnits', 'Show all {count} units', { count: serials.length })}
        </Button>
      )}
      {leftOver.length > 0 && (
        <Notice
          tone="warning"
          actions={
            <Button
              size="sm"
              onClick={() => {
                write('serial', place, leftOver, wanted)
                setLeft(nothingLeft)
              }}
            >
              {t('ownedGear.makeUnits', 'Make it {count} units', { count: wanted })}
            </Button>
          }
          onClose={() => setLeft(nothingLeft)}
        >
          {tPlural('ownedGear.leftOver', leftOver.length, {
            one: '{count} pasted serial number is left over: there are no more units.',
            other: '{count} pasted serial numbers are left over: there are no more units.',
          })}
        </Notice>
      )}
    </section>
  )
}

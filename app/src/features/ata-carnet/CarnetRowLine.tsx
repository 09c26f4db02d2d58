/*
 * Draws one line of the customs list and supplies the names of the gaps, which the declaration
 * uses too. Value and weight are kept for one unit and multiplied here, while an item that stays
 * at home shows neither. A click on the line opens it and the checkbox decides whether it travels;
 * keys are left to the list around it.
 */
import { Box, Image, TriangleAlert } from 'lucide-react'
import { type CarnetGap, serialsOf, unitsOf } from '@/data/carnet'
import { type Translate, useTranslation } from '@/i18n'
import { Checkbox } from '@/shared/components'
import { formatCurrency } from '@/shared/utils/currency'
import { formatWeight } from '@/shared/utils/formatWeight'
import type { PackingRow } from './useCarnetPacking'
import './CarnetRowLine.css'

/**
 * The words name what is missing, not what is wrong, so they fit after "Missing:" as well as after
 * "items without:".
 */
export const gapText = (t: Translate, gap: CarnetGap): string =>
  ({
    value: t('carnet.gap.value', 'Value'),
    weight: t('carnet.gap.weight', 'Weight'),
    origin: t('carnet.gap.origin', 'Country of origin'),
    identity: t('carnet.gap.identity', 'Serial number or photo'),
    serials: t('carnet.gap.serials', 'Serial numbers that match the quantity'),
  })[gap]

interface CarnetRowLineProps {
  row: PackingRow
  onOpen: (id: string) => void
  onTravels: (id: string, travels: boolean) => void
}

/** One row of the gear list as customs see it: number, units, name, value, weight, and what is missing. */
export function CarnetRowLine({ row, onOpen, onTravels }: CarnetRowLineProps) {
  const { t, locale } = useTranslation()
  // Three units of 500 and 2 kg each are shown as 1500 and as 6000 g handed to the formatter.
  const units = unitsOf(row)
  const serials = serialsOf(row).join(', ')
  // Stays an empty text when there are no gaps, and then no warning sign is drawn.
  const missing = row.gaps.map((gap) => gapText(t, gap)).join(', ')
  // Compared with null and not by truth, so that a position of 0 would still count as travelling.
  const travels = row.position !== null
  // A click within a label belongs to the checkbox and must not open the item as well. A value of
  // 0 is written out, as only null and undefined leave that cell empty; a weight of 0 leaves its
  // cell empty.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row around it reads the keys
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className={travels ? 'carnet-row' : 'carnet-row stays'}
      onClick={(event) => !(event.target as Element).closest('label') && onOpen(row.id)}
    >
      <Checkbox
        checked={travels}
        onChange={(checked) => onTravels(row.id, checked)}
        tabIndex={-1}
        aria-label={t('carnet.row.travels', '{name} travels', { name: row.name ?? '' })}
      />
      <span className="position muted">{row.position}</span>
      <span className="qty">
        {units}
        <i>×</i>
      </span>
      <span className="words">
        <b className="name clip">
          {row.isCase && <Box aria-label={t('carnet.row.case', 'Case')} />}
          {row.name}
        </b>
        <small className="muted clip">
          {serials}
          {row.photo_url && <Image aria-label={t('carnet.row.photo', 'With photo')} />}
        </small>
      </span>
      <span className="number value">
        {travels && row.replacement_value != null
          ? formatCurrency(Number(row.replacement_value) * units, null, { decimals: 0 })
          : ''}
      </span>
      <span className="number weight">
        {travels && row.weight_kg ? formatWeight(row.weight_kg * units * 1000, locale, 'metric') : ''}
      </span>
      <span className="gap">
        {missing && (
          <TriangleAlert
            role="img"
            aria-label={t('carnet.row.missing', 'Missing: {fields}', { fields: missing })}
          />
        )}
      </span>
    </div>
  )
}

import type { GearCategory } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { columnsOf } from '../logic/deviceFacts'
import { shortLabel } from './shortLabel'
import './DeviceRow.css'

/** Heads a category, and names its columns: other devices, other figures. */
export function ColumnHead({ category, count }: { category: GearCategory; count: number }) {
  const { t, locale } = useTranslation()
  const [figure, secondFigure, word, secondWord] = columnsOf(category.slug).map((name) => shortLabel(t, name))
  return (
    <div className="gear-cat device-row is-head">
      <span className="name">
        <b>{t(`gearCategories.${category.slug}`, category.label)}</b>
        <span className="muted">{numberFormat(locale).format(count)}</span>
      </span>
      <span className="figure muted">{figure}</span>
      <span className="figure second muted">{secondFigure}</span>
      <span className="word clip muted">{word}</span>
      <span className="word second clip muted">{secondWord}</span>
    </div>
  )
}

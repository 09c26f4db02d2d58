/*
 * Lets somebody edit how much each match criterion counts, in whole points, and writes the result
 * to the banking settings as fractions. Stored fractions become points on the way in, the sliders
 * change a local draft of these points, and saving divides the draft by its sum and then drops it.
 * While there is no draft, the card follows the stored settings.
 */
import { useState } from 'react'
import { saveBankingSettings, useBankingSettings } from '@/core/banking'
import { defaultMatchWeights, type MatchWeights } from '@/data/banking'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { SettingsCard } from '@/shared/components/SettingsCard'
import './WeightsCard.css'

type Points = Record<keyof MatchWeights, number>

/**
 * The default weights decide which criteria exist here, and in which order the sliders stand.
 */
const criteria = Object.keys(defaultMatchWeights) as (keyof MatchWeights)[]
/**
 * A weight of 0.25 becomes 25 points. Each one is rounded by itself, so finer fractions need not
 * add up to exactly 100.
 */
const toPoints = (weights: MatchWeights) =>
  Object.fromEntries(criteria.map((name) => [name, Math.round(weights[name] * 100)])) as Points
const sumOf = (points: Points) => criteria.reduce((sum, name) => sum + points[name], 0)

/** How much each criterion counts. Together they make 100 points. */
export function WeightsCard() {
  const { t } = useTranslation()
  const { matchWeights } = useBankingSettings()
  // Null until a slider moves, which also keeps Save disabled.
  const [edited, setEdited] = useState<Points | null>(null)
  const points = edited ?? toPoints(matchWeights)
  const sum = sumOf(points)
  const save = (next: Points) => {
    const total = sumOf(next)
    // Dividing by the sum makes the stored weights add up to 1 even if rounded defaults miss 100:
    // with 80 points in all, 20 become 0.25.
    saveBankingSettings({
      matchWeights: Object.fromEntries(
        criteria.map((name) => [name, next[name] / total]),
      ) as unknown as MatchWeights,
    })
    setEdited(null)
  }
  const names: Readonly<Record<keyof MatchWeights, string>> = {
    amountExact: t('banking.why.amount', 'Amount'),
    referenceMatch: t('banking.why.number', 'Number'),
    counterpartyMatch: t('banking.why.name', 'Name'),
    dateWindow: t('banking.why.date', 'Date'),
    ibanMatch: 'IBAN',
  }
  return (
    <SettingsCard title={t('banking.weights.title', 'What counts for a match')}>
      {criteria.map((name) => (
        <div key={name} className="settings-row bank-weight">
          <RangeSlider
            label={names[name]}
            min={0}
            max={100}
            value={points[name]}
            text={String(points[name])}
            onChange={(value) => setEdited({ ...points, [name]: value })}
          />
        </div>
      ))}
      <div className="settings-row">
        <span className="grow secondary">{t('banking.weights.sum', '{sum} of 100 points', { sum })}</span>
        <Button onClick={() => save(toPoints(defaultMatchWeights))}>
          {t('banking.weights.reset', 'Restore defaults')}
        </Button>
        <Button
          variant="primary"
          disabledReason={
            !edited || sum !== 100 ? t('banking.weights.needs100', 'They have to add up to 100.') : undefined
          }
          onClick={() => save(points)}
        >
          {t('ui.save', 'Save')}
        </Button>
      </div>
    </SettingsCard>
  )
}

import { useMemo } from 'react'
import { useAddressBook } from '@/core/contacts'
import { computeCateringPlan } from '@/data/budget'
import { dietaryLabel, foodToAskFor, withKnownFood } from '@/data/dietary'
import { listShootingDays } from '@/data/projects'
import type { CateringCalc } from '@/data/records/project-sections/budget'
import { useTranslation } from '@/i18n'
import { AmountField } from '@/shared/components/AmountField'
import { setBudget } from '../budgetEdits'
import type { Budget } from '../useBudget'
import './CateringFields.css'

/** People × days × rate; an empty field follows the project. */
export function CateringFields({ budget: { project } }: { budget: Budget }) {
  const { t, tPlural } = useTranslation()
  const contacts = useAddressBook()
  const crew = useMemo(() => withKnownFood(project.crew, contacts), [project.crew, contacts])
  const temporaryCrew = useMemo(
    () => withKnownFood(project.temporaryCrew, contacts),
    [project.temporaryCrew, contacts],
  )
  const { budget = {} } = project
  const { cateringCalc = {} } = budget
  const plan = computeCateringPlan({
    cateringCalc,
    crew,
    temporaryCrew,
    rentalDays: listShootingDays(project).length,
    contacts,
  })
  const set = (fields: CateringCalc) =>
    setBudget(project.id, { cateringCalc: { ...cateringCalc, ...fields } })
  const { diets, allergies } = plan.dietBreakdown
  const special = [
    ...diets.map(({ key, count }) => `${count} ${dietaryLabel(key, 'diet', t)}`),
    ...allergies.map(({ key, count }) => `${count} ${dietaryLabel(key, 'allergy', t)}`),
  ]
  const unknown = foodToAskFor([...crew, ...temporaryCrew], contacts).length
  return (
    <>
      <div className="budget-calc">
        <AmountField
          label={t('billing.catering.people', 'People')}
          value={cateringCalc.people}
          placeholder={String(plan.autoPeople)}
          onChange={(people) => set({ people })}
        />
        <i>×</i>
        <AmountField
          label={t('billing.catering.days', 'Days')}
          value={cateringCalc.days}
          placeholder={String(plan.autoDays)}
          onChange={(days) => set({ days })}
        />
        <i>×</i>
        <AmountField
          label={t('billing.catering.rate', 'Rate')}
          value={cateringCalc.rate}
          placeholder="0"
          onChange={(rate) => set({ rate: rate ?? 0 })}
        />
      </div>
      {special.length > 0 && <p className="muted">{special.join(', ')}</p>}
      {unknown > 0 && (
        <p className="muted">
          {tPlural('billing.catering.unknown', unknown, {
            one: 'What {count} person eats is only known to the colleague who added them.',
            other: 'What {count} people eat is only known to the colleagues who added them.',
          })}
        </p>
      )}
    </>
  )
}

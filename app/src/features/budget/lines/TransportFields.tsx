import { updateProject } from '@/core/projects'
import { useRecords } from '@/core/records'
import { amountOf, loggedKm } from '@/data/budget'
import { projectVehicles, withVehicles } from '@/data/projects'
import type { TransportCalc } from '@/data/records/project-sections/budget'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { readRateRules } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Segmented, ToggleSwitch } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import type { ProjectVehicle } from '@/types'
import { setBudget } from '../budgetEdits'
import { FieldPair } from '../FieldPair'
import { useCountedRules } from '../rules/useCountedRules'
import type { Budget } from '../useBudget'

/** What the vehicles of the requirements cost, and the distance on top of that. */
export function TransportFields({ budget: { project } }: { budget: Budget }) {
  const { t } = useTranslation()
  const driven = loggedKm(project.id, useRecords(timesheetProjects), useRecords(timeEntries))
  const { transportCalc = {} } = project.budget ?? {}
  const cars = projectVehicles(project.projectRequirements)
  const set = (fields: TransportCalc) =>
    setBudget(project.id, { transportCalc: { ...transportCalc, ...fields } })
  const setCar = (id: string, fields: Partial<ProjectVehicle>) =>
    updateProject(
      project.id,
      (current) => ({
        ...current,
        projectRequirements: withVehicles(
          current.projectRequirements ?? {},
          projectVehicles(current.projectRequirements).map((car) =>
            car.id === id ? { ...car, ...fields } : car,
          ),
        ),
      }),
      {
        actionDescription: t('billing.undo.edit', 'Change budget'),
        historyKey: `vehicle:${id}:${Object.keys(fields).join()}`,
      },
    )
  const { mileageRate } = readRateRules(useCountedRules(project))
  const isByKm = transportCalc.mode === 'km'
  return (
    <>
      {cars.map((car) => {
        const name = [car.type || t('billing.vehicle', 'Vehicle'), car.plate].filter(Boolean).join(' ')
        return (
          <FieldPair key={car.id}>
            <AmountField
              label={name}
              suffix={t('billing.perDay', 'per day')}
              value={car.dailyRate}
              onChange={(dailyRate) => setCar(car.id, { dailyRate })}
            />
            <AmountField
              label={t('billing.catering.days', 'Days')}
              value={car.days}
              placeholder={t('billing.allDays', 'All')}
              onChange={(days) => setCar(car.id, { days })}
            />
          </FieldPair>
        )
      })}
      <ToggleSwitch
        label={t('billing.km.charge', 'Add the distance')}
        checked={isByKm}
        onChange={() => set(isByKm ? { mode: undefined } : { mode: 'km', ratePerKm: mileageRate })}
      />
      {isByKm && (
        <FieldPair>
          <AmountField
            label={t('billing.km.distance', 'Distance')}
            suffix="km"
            value={transportCalc.km}
            onChange={(km) => set({ km: km ?? 0 })}
          />
          <AmountField
            label={t('billing.km.rate', 'For a kilometer')}
            value={transportCalc.ratePerKm}
            onChange={(price) => set({ ratePerKm: Math.max(0, price ?? 0) })}
          />
        </FieldPair>
      )}
      {isByKm && amountOf(driven) > 0 && (
        <Segmented
          label={t('billing.km.basis', 'Charged as')}
          value={transportCalc.chargeBasis ?? 'estimate'}
          onChange={(chargeBasis) => set({ chargeBasis })}
          segments={[
            { value: 'estimate', label: t('billing.km.estimate', 'Estimated') },
            { value: 'actual', label: t('billing.km.actual', 'Driven: {km} km', { km: driven }) },
          ]}
        />
      )}
    </>
  )
}

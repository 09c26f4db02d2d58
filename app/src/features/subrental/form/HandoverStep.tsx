import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { MomentField } from '@/shared/components/DayField'
import { PersonFields } from '@/shared/components/PersonFields'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { toDatetimeLocalValue } from '@/shared/utils/dates'
import type { SubrentalValues } from './subrentalValues'

const legs = ['pickup', 'return'] as const

/** When and where the gear changes hands, and who comes for it. */
export function HandoverStep({ form }: { form: Draft<SubrentalValues> }) {
  const { t } = useTranslation()
  const names = {
    pickup: {
      title: t('subrentals.form.pickup', 'Pickup'),
      person: t('subrentals.form.pickupPerson', 'Picked up by'),
    },
    return: {
      title: t('subrentals.form.return', 'Return'),
      person: t('subrentals.form.returnPerson', 'Brought back by'),
    },
  }
  return (
    <>
      {legs.map((leg) => {
        const at = form.field(`${leg}_at`)
        return (
          // No legend: WebKit sets one above the grid instead of into it.
          <fieldset key={leg} className="subrental-fields" aria-label={names[leg].title}>
            <b className="whole" aria-hidden>
              {names[leg].title}
            </b>
            <MomentField
              label={t('subrentals.form.day', 'Day')}
              {...at}
              value={
                at.value && /(z|[+-]\d{2}:?\d{2})$/i.test(at.value)
                  ? toDatetimeLocalValue(at.value)
                  : at.value
              }
            />
            <TextField label={t('subrentals.form.place', 'Place')} {...form.field(`${leg}_location`)} />
            <PersonFields
              label={names[leg].person}
              placeholder={form.values.renter_name || t('subrentals.form.renter', 'Renter')}
              projectId={form.values.linked_project_id}
              person={form.values[`${leg}_person`]}
              onChange={(person) => form.set({ [`${leg}_person`]: person })}
            />
          </fieldset>
        )
      })}
    </>
  )
}

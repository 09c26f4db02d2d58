import { updateProject } from '@/core/projects'
import { withPlaceOnDay } from '@/data/projects'
import type { Translate } from '@/i18n'

/** Says where a day is shot. The shoot schedule holds it, so calendar and agenda follow. */
export const setPlaceOfDay = (projectId: string, date: string, locationId: string, t: Translate) =>
  updateProject(
    projectId,
    (current) => ({
      ...current,
      ...(current.shootSchedule && {
        shootSchedule: withPlaceOnDay(current.shootSchedule, date, locationId),
      }),
    }),
    { actionDescription: t('callSheet.places.changed', 'Change place of the day') },
  )

import { updateProject } from '@/core/projects'
import { withPlaceOfDay } from '@/data/call-sheets'
import type { Translate } from '@/i18n'

/** Says where a day is shot. The shoot schedule holds it, so calendar and agenda follow. */
export const setPlaceOfDay = (projectId: string, date: string, locationId: string, t: Translate) =>
  updateProject(projectId, (current) => withPlaceOfDay(current, date, locationId), {
    actionDescription: t('callSheet.places.changed', 'Change place of the day'),
  })

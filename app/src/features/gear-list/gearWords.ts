import type { Translate } from '@/i18n'
import type { StatusLevel } from '@/shared/components'
import type { GearStatus } from '@/types'

/** Whatever was requested or approved is open again in the next project: a template keeps no such word. */
export const statusesOf = ({ isTemplate }: { isTemplate: boolean }): readonly GearStatus[] =>
  isTemplate ? ['needed', 'canceled'] : ['needed', 'requested', 'approved', 'canceled']

export const statusLevels: Record<GearStatus, StatusLevel> = {
  needed: 'ring',
  requested: 'half',
  approved: 'full',
  canceled: 'struck',
}

export function statusName(t: Translate, status: GearStatus): string {
  switch (status) {
    case 'needed':
      return t('gearList.status.needed', 'Needed')
    case 'requested':
      return t('gearList.status.requested', 'Requested')
    case 'approved':
      return t('gearList.status.approved', 'Approved')
    case 'canceled':
      return t('gearList.status.canceled', 'Canceled')
  }
}

import type { GearSection } from '@/data/projects'
import type { Translate } from '@/i18n'
import type { StatusLevel } from '@/shared/components'
import type { GearStatus } from '@/types'

export const gearStatuses: readonly GearStatus[] = ['needed', 'requested', 'approved', 'canceled']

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

export function sectionName(t: Translate, section: GearSection): string {
  switch (section) {
    case 'camera':
      return t('gearList.sections.camera', 'Camera')
    case 'lighting':
      return t('gearList.sections.lighting', 'Lighting')
    case 'grip':
      return t('gearList.sections.grip', 'Grip')
    case 'audio':
      return t('gearList.sections.audio', 'Audio')
    case 'special-setup':
      return t('gearList.sections.specialSetups', 'Special Setups')
  }
}

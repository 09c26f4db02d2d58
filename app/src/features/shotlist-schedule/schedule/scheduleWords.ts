/*
 * Turns schedule values into translated words: the label of a block, a length of time, how far a
 * day has drifted and the name of a department. Nothing here holds state; callers pass in their
 * translate function. The texts build on each other: durationText does the rounding and splitting,
 * and aboutText and driftText put its result into a phrase of their own.
 */
import { Clapperboard, Moon, Pause, Truck, Utensils } from 'lucide-react'
import type { ScheduleDrift } from '@/data/preproduction/schedule'
import type { Shot } from '@/data/records/shots'
import type { Translate } from '@/i18n'
import type { IconComponent } from '@/shared/components'

export const blockTypes = ['lunch', 'move', 'scene_change', 'wrap', 'other'] as const

export const blockIcons: Record<string, IconComponent> = {
  lunch: Utensils,
  move: Truck,
  scene_change: Clapperboard,
  wrap: Moon,
  other: Pause,
}

/**
 * A missing type and one that is not listed both read "Other".
 */
export function blockTypeLabel(t: Translate, type = 'other'): string {
  switch (type) {
    case 'lunch':
      return t('preproduction.block.lunch', 'Lunch')
    case 'move':
      return t('preproduction.block.move', 'Company move')
    case 'scene_change':
      return t('preproduction.block.sceneChange', 'Scene change')
    case 'wrap':
      return t('preproduction.block.wrap', 'Wrap')
    default:
      return t('preproduction.block.other', 'Other')
  }
}

/**
 * An empty description counts as none, so the label of the type stands in for it.
 */
export const blockName = (t: Translate, { action_description, padding_type }: Shot): string =>
  action_description || blockTypeLabel(t, padding_type)

/** "10 h 50", "45 min" */
export function durationText(t: Translate, minutes: number): string {
  // Rounding comes before the split: 59.6 becomes 60 and reads "1 h", never "60 min", and 650
  // gives 10 and 50.
  const whole = Math.round(minutes)
  const hours = Math.floor(whole / 60)
  const rest = whole % 60
  if (!hours) return t('preproduction.duration.minutes', '{minutes} min', { minutes: rest })
  return rest
    ? t('preproduction.duration.both', '{hours} h {minutes}', {
        hours,
        minutes: String(rest).padStart(2, '0'),
      })
    : t('preproduction.duration.hours', '{hours} h', { hours })
}

/** "about 45 min" while nobody has typed how long it takes. */
export const aboutText = (t: Translate, minutes: number, isEstimated: boolean): string =>
  isEstimated
    ? t('preproduction.duration.about', 'about {time}', { time: durationText(t, minutes) })
    : durationText(t, minutes)

export function driftText(t: Translate, { deltaMins }: ScheduleDrift): string {
  if (!deltaMins) return t('preproduction.drift.onTime', 'On time')
  // The sign only picks the sentence. It has to go first, as the floor in durationText would turn
  // -15 into -1 hours.
  const time = durationText(t, Math.abs(deltaMins))
  return deltaMins > 0
    ? t('preproduction.drift.late', '{time} late', { time })
    : t('preproduction.drift.early', '{time} ahead', { time })
}

/** Departments beside camera, light and director that have a time of their own. */
export const otherDepartments = ['makeup', 'sound'] as const

/**
 * A department without a label here is shown under the name it was given.
 */
export function departmentLabel(t: Translate, department: string): string {
  if (department === 'makeup') return t('preproduction.schedule.makeup', 'Make-up')
  return department === 'sound' ? t('preproduction.schedule.sound', 'Sound') : department
}

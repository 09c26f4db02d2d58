/*
 * Names gear by the shared rule, with this app's type labels.
 */
import { type GearName, nameOfGear } from '@common/calendar/entries'
import { typeLabel } from './eventTypes'

export const gearName = (item: GearName | undefined): string => nameOfGear(item, typeLabel)

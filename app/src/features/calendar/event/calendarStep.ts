import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { generateId } from '@/shared/utils/generateId'

/** One step of the calendar, whatever it changes: a toast says it and offers the way back, as does the undo key. */
export function calendarStep(description: string, work: () => void): void {
  // In a project its own history goes on; in the calendar one takes the steps of all projects.
  const history = location.pathname === '/calendar' ? 'calendar' : undefined
  // Two quick moves stay two steps, unlike two letters that are typed.
  stepWithUndo(description, work, { history, field: generateId() })
}

import { isRecord } from '@/shared/utils/plain'
import { filledText, rule, validator } from '../../recordCheck'

const id = filledText('id', 'id must be a non-empty string')
/** A rule for a field that may be missing. */
const optional = (field: string, message: string, isKept: (value: unknown) => boolean) =>
  rule(message, (data) => data[field] === undefined || isKept(data[field]))

export const timeEntries = validator(
  'time entry must be an object',
  id,
  filledText('timesheetProjectId', 'timesheetProjectId is required'),
  filledText('date', 'date is required'),
  optional('gearUsage', 'gearUsage must be an array', Array.isArray),
)

export const timesheetProjects = validator(
  'timesheet project must be an object',
  id,
  optional('rate', 'rate must be an object', isRecord),
  optional('conditions', 'conditions must be an object', isRecord),
)

export const timeEntryVersions = validator(
  'time entry version must be an object',
  id,
  filledText('entryId', 'entryId is required'),
  optional(
    'snapshotData',
    'snapshotData must be an object',
    (value) => typeof value === 'object' && value !== null,
  ),
)

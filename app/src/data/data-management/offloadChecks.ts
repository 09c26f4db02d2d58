/*
 * Checks projects, transfer sessions and offloads that arrive as unknown values, and answers with
 * the first failure as a message, or null. Larger checks contain smaller ones: a session asks for
 * its drives and its form, an offload for its verification issues. The order inside each check
 * decides which message is seen when several things are wrong. The row mappers use two of these
 * checks to refuse a session or to drop single issues.
 */
import { isRecord } from '@/shared/utils/plain'
import { eachOf, fieldsOf, filled, firstOf, isFilled, listOf, refuse } from './fieldChecks'
import { OFFLOAD_STATUSES } from './offloadStatuses'

export const validateDataProjectDrive = fieldsOf('each drive must be an object', (drive) =>
  firstOf(
    () => filled('drive', drive, 'handleId'),
    () => filled('drive', drive, 'label'),
    () => refuse('drive.addedAt must be an ISO string', typeof drive.addedAt !== 'string'),
  ),
)

/**
 * A project may have no drives yet: an empty list passes here, unlike in a session.
 */
export const validateDataProject = fieldsOf('dataProject must be an object', (project) =>
  firstOf(
    () => filled('dataProject', project, 'id'),
    () => refuse('dataProject.name must be a string', typeof project.name !== 'string'),
    () => listOf('dataProject', project, 'drives', validateDataProjectDrive),
  ),
)

const validateSessionDrive = fieldsOf('each drive must be an object', (drive) =>
  firstOf(
    () => filled('drive', drive, 'label'),
    () => filled('drive', drive, 'handleId'),
  ),
)

/**
 * The order matters: eachOf has to refuse entries that are no objects before isPrimary is read
 * from them, as reading it from null would throw. Only true itself marks a primary drive, and
 * several may be marked.
 */
export const validateSessionDrives = (drives: unknown): string | null => {
  if (!Array.isArray(drives)) return 'drives must be an array'
  if (!drives.length) return 'at least 1 drive required'
  return (
    eachOf(drives, validateSessionDrive) ??
    refuse('at least one drive must be marked isPrimary', !drives.some(({ isPrimary }) => isPrimary === true))
  )
}

/**
 * Number.isInteger already refuses texts such as "3", so Number() converts nothing here and only
 * satisfies the type. Zero passes, -1 and 1.5 don't.
 */
const isCounter = (value: unknown) => Number.isInteger(value) && Number(value) >= 0

/**
 * Counters are optional, but null is refused as no object. An empty object passes.
 */
const validateReelCounters = (counters: unknown) => {
  if (counters === undefined) return null
  if (!isRecord(counters)) return 'sessionForm.reelCounters must be an object'
  return firstOf(
    () => refuse('sessionForm.reelCounters keys must be non-empty strings', Object.hasOwn(counters, '')),
    () =>
      refuse(
        'sessionForm.reelCounters values must be non-negative integers',
        !Object.values(counters).every(isCounter),
      ),
  )
}

/**
 * Something other than an array is treated as an empty list, so it gets the same message as one
 * without cameras, and every() can't fail on it.
 */
export const validateSessionForm = fieldsOf('sessionForm must be an object', (form) => {
  const { sessionDate, cameraPackages } = form
  const cameras = Array.isArray(cameraPackages) ? cameraPackages : []
  return firstOf(
    () =>
      refuse(
        'sessionForm.sessionDate must be YYMMDD',
        typeof sessionDate !== 'string' || !/^\d{6}$/.test(sessionDate),
      ),
    () => filled('sessionForm', form, 'productionName'),
    () => refuse('sessionForm.cameraPackages must be a non-empty array', !cameras.length),
    () => refuse('sessionForm.cameraPackages entries must be non-empty strings', !cameras.every(isFilled)),
    () => validateReelCounters(form.reelCounters),
  )
})

/**
 * Only an undefined form is skipped. A form of null goes to its validator and is refused.
 */
export const validateTransferSession = fieldsOf('transferSession must be an object', (session) =>
  firstOf(
    () => filled('transferSession', session, 'id'),
    () => refuse('transferSession.label must be a string', typeof session.label !== 'string'),
    () => validateSessionDrives(session.drives),
    () => (session.sessionForm === undefined ? null : validateSessionForm(session.sessionForm)),
  ),
)

/**
 * Details may be absent or an empty text, but not null.
 */
export const validateVerificationIssue = fieldsOf('each verification issue must be an object', (issue) =>
  firstOf(
    () => filled('verificationIssue', issue, 'kind'),
    () => filled('verificationIssue', issue, 'path'),
    () =>
      refuse(
        'verificationIssue.details must be a string when present',
        issue.details !== undefined && typeof issue.details !== 'string',
      ),
  ),
)

/**
 * The list of issues must be there, though it may be empty; the first bad issue refuses the whole
 * offload.
 */
export const validateOffload = fieldsOf('offload must be an object', (offload) =>
  firstOf(
    () => filled('offload', offload, 'id'),
    () => filled('offload', offload, 'transferSessionId'),
    () =>
      refuse('offload.status is unknown', !(OFFLOAD_STATUSES as readonly unknown[]).includes(offload.status)),
    () => listOf('offload', offload, 'verificationIssues', validateVerificationIssue),
  ),
)

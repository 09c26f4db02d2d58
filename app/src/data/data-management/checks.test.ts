/*
 * Runs validators from the index on plain values and compares the exact answer, then sends an
 * offload row through its mapper and back. The table of cases starts from small valid records and
 * changes one field at a time, so a message can be traced to that field. The second test covers
 * defaults, dropped issues and rows that are refused as a whole.
 */
import { expect, it } from 'vitest'
import {
  mapOffloadRow,
  offloadRowOf,
  validateSessionDrives,
  validateSessionForm,
  validateShootingDayCameraPackage,
  validateShootingDayCard,
  validateSoundReport,
} from '.'

/**
 * Valid as it stands, though its letter is lower case: the first case expects null for it.
 */
const card = {
  id: 'one',
  kind: 'camera',
  cameraLetter: 'b',
  cameraName: null,
  cardLabel: 'B001',
  reelNumber: 1,
  reelOverridden: false,
}
const sound = { ...card, kind: 'sound', cameraLetter: null }
/**
 * Passes although no month 13 or day 32 exists: the date is checked for six digits only.
 */
const form = { sessionDate: '261332', productionName: 'Night', cameraPackages: ['A'] }

// Validator, value, and its full message, or null where the value passes. Lengths are tested one
// past the limit: 65 characters or 65 tracks where 64 are allowed.
it.each([
  [validateShootingDayCard, card, null],
  [
    validateShootingDayCard,
    { ...card, cameraLetter: 's' },
    "camera card.cameraLetter must be a single A-Z letter (excluding 'S')",
  ],
  [validateShootingDayCard, { ...sound, cameraLetter: undefined }, 'sound card.cameraLetter must be null'],
  [validateShootingDayCard, { ...card, cameraName: undefined }, 'card.cameraName must be string or null'],
  [
    validateShootingDayCard,
    { ...card, cardLabel: 'B\u200d1' },
    'card.cardLabel must not contain control characters',
  ],
  [validateShootingDayCard, { ...card, cardLabel: 'B'.repeat(65) }, 'card.cardLabel must be ≤ 64 chars'],
  [validateShootingDayCard, { ...card, reelNumber: 1.5 }, 'card.reelNumber must be an integer ≥ 1'],
  [
    validateShootingDayCameraPackage,
    { letter: 'A', name: 'Body', packageRef: null },
    'cameraPackage.packageRef must be a string when present',
  ],
  [validateSoundReport, null, null],
  [validateSoundReport, { tracks: [{ label: 4 }] }, 'sound track.label must be a string'],
  [validateSoundReport, { tracks: Array(65).fill({}) }, 'soundReport.tracks cannot exceed 64'],
  [validateSessionForm, form, null],
  [validateSessionForm, { ...form, sessionDate: '2026-12-24' }, 'sessionForm.sessionDate must be YYMMDD'],
  [
    validateSessionForm,
    { ...form, reelCounters: { A: -1 } },
    'sessionForm.reelCounters values must be non-negative integers',
  ],
  [validateSessionDrives, [], 'at least 1 drive required'],
  [
    validateSessionDrives,
    [{ label: 'Shuttle', handleId: 'h' }],
    'at least one drive must be marked isPrimary',
  ],
])('says what is wrong with a record from elsewhere: %#', (validate, value, message) => {
  expect(validate(value)).toBe(message)
})

it('reads a row of the server as the record that wrote it, and drops what is none', () => {
  const offload = mapOffloadRow({
    id: 'one',
    transfer_session_id: 'day',
    kind: 'camera',
    card_label: 'A001',
    reel_number: 1,
    bytes_copied: 'x',
    destination_paths: null,
    verification_issues: [{ kind: 'differs' }],
  })
  // The issue is dropped because it has no path, while the offload itself stays.
  expect(offload).toMatchObject({ bytesCopied: 0, destinationPaths: [], verificationIssues: [] })
  expect(Date.parse(offload?.createdAt ?? '')).toBeGreaterThan(0)
  // The missing card id is written as null and left out again on reading, so both records are
  // equal.
  expect(offload && mapOffloadRow(offloadRowOf(offload))).toEqual(offload)
  // A number as id is not converted; the whole row is refused.
  expect(mapOffloadRow({ id: 4, transfer_session_id: 'day' })).toBeNull()
})

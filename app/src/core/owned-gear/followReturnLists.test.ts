/*
 * Feeds changes marked as received from another device to the listener, and reads the wear log and
 * status of one owned item after each. The single test is a chain: every delivery starts from the
 * project that the one before it left, so its steps can't be reordered.
 */
import { expect, it } from 'vitest'
import { createProject } from '@/core/projects'
import { getRecord, receivedRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { addOwnedGear, updateOwnedGear } from '.'
import { followReturnLists } from './followReturnLists'

it('notes own gear that another device finds missing in a finished return, until it turns up', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  const id = lens?.id ?? ''
  createProject({ id: 'p', name: 'Kaltes Ufer' })
  const stop = followReturnLists()
  const receive = (isFinalized: boolean, condition: 'missing' | 'ok') => {
    const before = receivedRecords.read(projects.key, 'p')
    const items = [
      { id, condition },
      { id: 'gear of somebody else', condition },
    ]
    const owned = { items, isFinalized, finalizedAt: '2027-03-01T18:00:00.000Z' }
    const after = { ...before, returnLists: { owned } }
    receivedRecords.commit([{ key: projects.key, id: 'p', before, after } as never])
    return getRecord(ownedGear, id)?.wear_log ?? []
  }
  expect(receive(false, 'missing')).toEqual([])
  const noted = { severity: 'severe', description: 'Kaltes Ufer', date: '2027-03-01T18:00:00.000Z' }
  expect(receive(true, 'missing')).toMatchObject([noted])
  // The entry is already in the log under the id for this project and item, so it isn't added
  // again.
  expect(receive(true, 'missing')).toHaveLength(1)
  updateOwnedGear([id], { status: 'lost' })
  // A reopened return yields no findings: the entry goes, but the status set by hand stays until a
  // finished return says 'ok'.
  expect(receive(false, 'missing')).toEqual([])
  expect(getRecord(ownedGear, id)?.status).toBe('lost')
  receive(true, 'missing')
  expect(receive(true, 'ok')).toEqual([])
  expect(getRecord(ownedGear, id)?.status).toBe('available')
  stop()
})

import { expect, it } from 'vitest'
import { mergeVersions, uniteVersions } from '@/data/changes'
import { type Contract, contracts } from '@/data/records/contracts'

const offered = {
  id: 'c',
  projectId: 'p',
  status: 'pending_signature',
  formData: { jurisdiction: 'Kiel' },
  sharedAt: '2027-01-02T10:00:00.123456+00:00',
} as unknown as Contract
const at = (second: number) => ({ sharedAt: `2027-01-02T10:00:0${second}.123456+00:00` })
const heard = { ...offered, ...at(1) }
const signed = { ...offered, status: 'signed_contractor', signatureContractor: {}, ...at(2) } as Contract
const countersigned = { ...offered, status: 'signed_producer', signatureProducer: {}, ...at(3) } as Contract
const rewritten = { ...offered, status: 'draft' }

it.each([
  ['has only heard of the offer', heard, signed, 'signed_contractor'],
  ['has the other signature', countersigned, signed, 'fully_signed'],
  ['is writing it anew', rewritten, signed, 'draft'],
])(
  'a contract is as far as its signatures on both devices, and nobody is asked, where one %s',
  (_, one, other, status) => {
    for (const [mine, theirs] of [
      [one, other],
      [other, one],
    ] as const) {
      const { record, refused } = mergeVersions(contracts, { common: offered, mine, theirs })
      expect([record, refused]).toMatchObject([{ status }, []])
      let hasLost = false
      const united = uniteVersions(contracts, mine, theirs, true, () => {
        hasLost = true
      })
      expect([united, hasLost]).toMatchObject([{ status }, false])
    }
  },
)

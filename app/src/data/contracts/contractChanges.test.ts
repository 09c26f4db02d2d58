import { expect, it } from 'vitest'
import { type Contract, contracts, type SignedVersion } from '@/data/records/contracts'
import { lastSignedBy, listContractChanges } from '.'

const textOf = (dayRate: number, email = 'ben@example.org') =>
  contracts.read?.({
    id: 'c',
    language: 'en',
    formData: {
      contractor: { name: 'Ben', email },
      duration: { startDate: '2027-03-01', daySchedule: [{ date: '2027-03-01', type: 'shooting' }] },
      compensation: { dayRate },
    },
  } as never) as Contract

it('names the lines that a contract has changed since it was signed, also where its language did', async () => {
  const changes = await listContractChanges({ ...textOf(500), language: 'de' }, textOf(300))
  expect(changes.length).toBeGreaterThan(0)
  for (const { was, is } of changes) {
    expect(was.join()).toMatch(/500/)
    expect(is.join()).toMatch(/300/)
  }
  expect(await listContractChanges(textOf(500), textOf(500))).toEqual([])
})

it('knows the version that a person signed last, and none that somebody else signed', () => {
  const signed = (id: string, email: string, isSigned = true) =>
    ({ ...textOf(1, email), id, signatureContractor: isSigned ? {} : null }) as unknown as SignedVersion
  const signedVersions = [
    signed('first', 'Ben@example.org'),
    signed('last', 'eve@example.org'),
    signed('open', 'ben@example.org', false),
  ]
  expect(lastSignedBy({ signedVersions }, 'ben@example.org')?.id).toBe('first')
  expect(lastSignedBy({ signedVersions }, 'mira@example.org')).toBeUndefined()
})

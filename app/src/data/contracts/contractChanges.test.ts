import { expect, it } from 'vitest'
import {
  type Contract,
  type ContractSignature,
  contracts,
  type SignedVersion,
} from '@/data/records/contracts'
import { installReaders } from '@/data/records/readers'
import { comparedVersion, lastSignedBy, listContractChanges, signedBySomebodyElse } from '.'

installReaders()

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
  expect(lastSignedBy({ signedVersions }, 'ben@example.org', [])?.id).toBe('first')
  expect(lastSignedBy({ signedVersions }, 'mira@example.org', [])).toBeUndefined()
})

it('compares for the other side with what they signed, not with what the production alone signed since', () => {
  const signature = { signedAt: '2027-03-01T08:00:00Z' } as ContractSignature
  const both = { ...textOf(500), signatureContractor: signature } as unknown as SignedVersion
  const one = { ...textOf(400), signatureProducer: signature } as unknown as SignedVersion
  expect(comparedVersion({ signedVersions: [both, one] }, false)).toBe(both)
  expect(comparedVersion({ signedVersions: [both, one] }, true)).toBe(one)
})

it('knows who signed by a link, though the contract names no address', () => {
  const signature = { signedAt: '2027-03-01T08:00:00Z' } as ContractSignature
  const signed = { ...textOf(1, ''), signatureContractor: signature } as unknown as SignedVersion
  const links = [
    { email: 'ben@example.org', signature },
    { email: 'eve@example.org', signature: null },
  ]
  expect(lastSignedBy({ signedVersions: [signed] }, 'Ben@example.org', links)).toBe(signed)
  expect(lastSignedBy({ signedVersions: [signed] }, 'eve@example.org', links)).toBeUndefined()
})

it.each([
  ['somebody else', { name: 'Eve Lind', email: 'eve@example.org' }, true],
  ['somebody else of that surname, without an address', { name: 'Eve Falk', email: '' }, true],
  ['a new surname and address', { name: 'Ben Lind', email: 'ben.lind@example.org' }, false],
  ['a company at the same address', { name: 'Falk Light Ltd', email: 'Ben@example.org' }, false],
  ['nobody yet', { name: '', email: '' }, false],
])('asks for a contract of their own where a signed one names %s', (_, contractor, isAsked) => {
  const signature = { signedAt: '2027-03-01T08:00:00Z' } as ContractSignature
  const by = (party: object) => ({ ...textOf(500).formData, contractor: party }) as Contract['formData']
  const signed = {
    formData: by({ name: 'Ben Falk', email: 'ben@example.org' }),
    signatureContractor: signature,
  }
  const contract = { formData: by(contractor), signedVersions: [signed as SignedVersion] }
  expect(signedBySomebodyElse(contract) !== undefined).toBe(isAsked)
})

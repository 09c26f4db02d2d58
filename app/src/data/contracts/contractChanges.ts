import { plainEmail } from '@/data/contacts'
import type { Contract, SignedVersion } from '@/data/records/contracts'
import { type ContractText, loadContractText } from './clauses'

/** What a contract said before, without anybody's signature. */
export type EarlierText = Pick<Contract, 'formData' | 'tariffId' | 'language'>

export interface ContractChange {
  /** The clause, or what the paper calls the value. */
  place: string
  was: string[]
  is: string[]
}

function linesByPlace({ parties, facts, clauses }: ContractText): Map<string, string[]> {
  return new Map([
    ...parties.map(({ role, name, address }): [string, string[]] => [
      role,
      [name.text, address].filter(Boolean),
    ]),
    ...facts.map(({ label, value }): [string, string[]] => [label, [value.text]]),
    ...clauses.map(({ title, text }): [string, string[]] => [
      title,
      text.map((runs) => runs.map((run) => run.text).join('')),
    ]),
  ])
}

/** The lines that two texts of a contract don't share, in the language and order of the later one. */
export async function listContractChanges(
  before: EarlierText,
  after: EarlierText,
): Promise<ContractChange[]> {
  const old = linesByPlace(await loadContractText({ ...before, language: after.language }))
  const now = linesByPlace(await loadContractText(after))
  return [...new Set([...now.keys(), ...old.keys()])].flatMap((place) => {
    const was = old.get(place) ?? []
    const is = now.get(place) ?? []
    const change = {
      place,
      was: was.filter((line) => !is.includes(line)),
      is: is.filter((line) => !was.includes(line)),
    }
    return change.was.length || change.is.length ? [change] : []
  })
}

/** What the person with this address signed last: earlier versions with others are none of their business. */
export function lastSignedBy(
  { signedVersions = [] }: Pick<Contract, 'signedVersions'>,
  email: string,
): SignedVersion | undefined {
  return signedVersions.findLast(
    ({ formData, signatureContractor, analogFile }) =>
      (signatureContractor || analogFile) && plainEmail(formData.contractor.email) === plainEmail(email),
  )
}

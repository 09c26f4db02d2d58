import { nameWords, plainEmail } from '@/data/contacts'
import type { Contract, SignedVersion } from '@/data/records/contracts'
import { type ContractText, loadContractText } from './clauses'
import type { SigningLink } from './services/signingLinks'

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

const isSignedByContractor = ({ signatureContractor, analogFile }: SignedVersion): boolean =>
  Boolean(signatureContractor || analogFile)

/**
 * The version beside which somebody reads the contract. Its other side hears of all that is new since they signed, though
 * the production may have signed another text meanwhile.
 */
export const comparedVersion = (
  { signedVersions = [] }: Pick<Contract, 'signedVersions'>,
  isWriter: boolean,
): SignedVersion | undefined =>
  (isWriter ? undefined : signedVersions.findLast(isSignedByContractor)) ?? signedVersions.at(-1)

/**
 * The last version that somebody else has signed than whom the contract names by now. A new surname or a new address makes
 * nobody another person.
 */
export function signedBySomebodyElse({
  formData,
  signedVersions = [],
  signatureContractor,
  analogFile,
}: Pick<Contract, 'formData' | 'signedVersions' | 'signatureContractor' | 'analogFile'>):
  | SignedVersion
  | undefined {
  if (signatureContractor || analogFile) return undefined
  const version = signedVersions.findLast(isSignedByContractor)
  const { contractor } = formData
  if (!version || !contractor.name.trim()) return undefined
  const before = version.formData.contractor
  const hasSameAddress =
    plainEmail(before.email) !== '' && plainEmail(before.email) === plainEmail(contractor.email)
  const hasSameFirstName = nameWords(before.name)[0] === nameWords(contractor.name)[0]
  return hasSameAddress || hasSameFirstName ? undefined : version
}

/**
 * What the person with this address signed last: earlier versions with others are none of their business. A contract may
 * lack their address, or name another one, so the links by which it was signed know it too.
 */
export function lastSignedBy(
  { signedVersions = [] }: Pick<Contract, 'signedVersions'>,
  email: string,
  links: readonly Pick<SigningLink, 'email' | 'signature'>[],
): SignedVersion | undefined {
  const isTheirs = (address: string) => plainEmail(address) === plainEmail(email)
  const signedAt = new Set(
    links.filter((link) => isTheirs(link.email)).flatMap(({ signature }) => signature?.signedAt ?? []),
  )
  return signedVersions.findLast(
    (version) =>
      isSignedByContractor(version) &&
      (isTheirs(version.formData.contractor.email) ||
        signedAt.has(version.signatureContractor?.signedAt ?? '')),
  )
}

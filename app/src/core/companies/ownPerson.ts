import { getAuthState } from '@/data/auth'
import { getIssuer } from './issuer'

/**
 * The user as a crew knows them. A new account has a mail address and no name, but whoever writes quotes has told the
 * business details both: a call sheet shall not say "mira.vehling".
 */
export function ownPerson(): { name: string; phone: string; email: string } {
  const { user } = getAuthState()
  const { name: business, contactPerson, legalForm, phone, email } = getIssuer()
  const account = user?.fullName || user?.displayName || ''
  const isMailAddress = !!account && !!user?.email?.startsWith(`${account}@`)
  const told = isMailAddress ? '' : account
  // A company is nobody's name.
  const trader = legalForm ? '' : business
  return {
    name: told || contactPerson || trader || account,
    phone,
    email: email || user?.email || '',
  }
}

/** Whether a name is only the beginning of the user's mail address: accounts bear it until somebody tells theirs. */
export const isOwnMailName = (name: string): boolean =>
  !!name && !!getAuthState().user?.email?.startsWith(`${name}@`)

/** The user's name, where anybody has told it: "" where only a mail address is known. */
export function knownOwnName(): string {
  const { name } = ownPerson()
  return isOwnMailName(name) ? '' : name
}

import { getCompanies } from '@/core/companies'
import { ToolError } from '../account/ToolError'

/** The company that the assistant names, for people who have several. */
export function companyIdOf(name: string | undefined): string | undefined {
  if (!name) return undefined
  const found = getCompanies().companies.find((company) => company.name === name && !company.archivedAt)
  if (found) return found.id
  const known = getCompanies().companies.map((company) => company.name)
  throw new ToolError('INVALID', `There is no company "${name}". There are: ${known.join(', ') || 'none'}.`)
}

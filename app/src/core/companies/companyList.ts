import { useMemo } from 'react'
import { useStore } from 'zustand'
import { actingUid, useCurrentUid } from '@/data/auth'
import { defaultCompanyIdOf, findDefaultCompany, taxpayerOf } from '@/data/companies'
import { type Company, companies as kind } from '@/data/records/companies'
import { localUid } from '@/shared/utils/localUid'
import { getRecords, updateRecord, useRecords } from '../records'
import { chosenCompany } from './activeCompany'

export interface Companies {
  /** While this is off, everything belongs to the one business of the preferences. */
  isMultiCompanyEnabled: boolean
  /** All companies, the default one first. Archived ones are among them: their papers still name them. */
  companies: readonly Company[]
  defaultCompanyId: string
  activeCompanyId: string | null
  activeCompany: Company | null
}

function arrange(all: readonly Company[], uid: string, chosenId: string | null): Companies {
  const first = findDefaultCompany(all, uid)
  const others = all.filter((company) => company !== first)
  const companies = first
    ? [first, ...others.sort((one, other) => (one.name ?? '').localeCompare(other.name ?? ''))]
    : others
  const open = companies.filter(({ archivedAt }) => !archivedAt)
  const active = open.find((company) => company.id === chosenId) ?? open[0] ?? null
  return {
    isMultiCompanyEnabled: first !== undefined,
    companies,
    defaultCompanyId: first?.id ?? defaultCompanyIdOf(uid),
    activeCompanyId: (first && active?.id) ?? null,
    activeCompany: (first && active) ?? null,
  }
}

export const getCompanies = (): Companies =>
  arrange(getRecords(kind), actingUid(), chosenCompany.getState().id)

const updateCompany = (company: Company): void => void updateRecord(kind, company.id, () => company)

/** All businesses of the person, and the one that is in use. */
export function useCompanies(): Companies & { updateCompany: (company: Company) => void } {
  const all = useRecords(kind)
  const uid = useCurrentUid()
  const chosenId = useStore(chosenCompany, ({ id }) => id)
  // biome-ignore lint/correctness/useExhaustiveDependencies: who acts changes with who is signed in
  return useMemo(() => ({ ...arrange(all, actingUid(), chosenId), updateCompany }), [all, uid, chosenId])
}

/** Made once: the books ask for the owner of each paper. */
const companyBeforeSignIn = defaultCompanyIdOf(localUid)

interface Owner {
  /** Null for the default company, and for the one business of the preferences. */
  companyId: string | null
  /** Missing where the record of the company has not arrived on this device yet. */
  company?: Company | undefined
}

/** Says whose a paper is, whichever books are open. */
export function ownerOf(
  { companyId }: { companyId?: string | null },
  { companies, defaultCompanyId } = getCompanies(),
): Owner {
  const find = (id: string) => companies.find((company) => company.id === id)
  const named = companyId ? find(companyId) : undefined
  if (named && named.id !== defaultCompanyId) return { companyId: named.id, company: named }
  // The last one stands for the person at this device before they signed in.
  const ofDefault = [undefined, null, '', defaultCompanyId, companyBeforeSignIn]
  return ofDefault.includes(companyId)
    ? { companyId: null, company: find(defaultCompanyId) }
    : { companyId: companyId ?? null }
}

/** Tells which records belong to the company of a paper, whichever books are open. */
export function isInBooksOf(
  paper: { companyId?: string | null },
  companies: Companies = getCompanies(),
): (record: { companyId?: string | null }) => boolean {
  if (!companies.isMultiCompanyEnabled) return () => true
  const { companyId } = ownerOf(paper, companies)
  return (record) => ownerOf(record, companies).companyId === companyId
}

/** Tells which records count for VAT together with those of a company. */
export function isOfTaxpayer(
  paper: { companyId?: string | null },
  companies: Companies = getCompanies(),
): (record: { companyId?: string | null }) => boolean {
  const { company } = ownerOf(paper, companies)
  const isCounted = company
    ? taxpayerOf(company, companies.companies).map((one) => isInBooksOf({ companyId: one.id }, companies))
    : [isInBooksOf(paper, companies)]
  return (record) => isCounted.some((isOwn) => isOwn(record))
}

/** Whether the VAT of the open books is declared together with that of another company. */
export function useSharesTaxpayer(): boolean {
  const { activeCompany, companies } = useCompanies()
  return !!activeCompany && taxpayerOf(activeCompany, companies).length > 1
}

/** Which company writes a paper; empty for people who have only one. */
export function useCompanyName(paper: { companyId?: string | null }): string {
  const known = useCompanies()
  return known.companies.length > 1 ? (ownerOf(paper, known).company?.name ?? '') : ''
}

export const companyOf = (paper: { companyId?: string | null }): Company | undefined => ownerOf(paper).company

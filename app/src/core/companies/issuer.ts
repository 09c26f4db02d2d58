import { useMemo } from 'react'
import { useStore } from 'zustand'
import {
  type Issuer,
  issuerOf,
  preferencesOfCompany,
  type TaxedPaper,
  taxDayOf,
  type VatStatus,
} from '@/data/companies'
import { companies as companyKind } from '@/data/records/companies'
import { type Preferences, preferences } from '@/data/records/preferences'
import { type SealedRow, sealedRows } from '@/data/records/syncMarks'
import { profileStore } from '@/data/user/profileStore'
import type { UserProfile } from '@/data/user/userProfile'
import {
  getLoaded,
  getSingle,
  isDownloaded,
  isLoaded,
  useIfLoaded,
  useIsDownloaded,
  useSingle,
} from '../records'
import { type Companies, getCompanies, ownerOf, useCompanies } from './companyList'

type Owned = Parameters<typeof ownerOf>[0]

type Paper = Owned & TaxedPaper

interface Known {
  companies: Companies
  /** The user's preferences, which describe their business unless a company does. */
  own: Preferences
  person: Partial<UserProfile> | null
  isDownloaded: boolean
  sealed: readonly SealedRow[]
  day: string | undefined
}

function read(paper: Owned, { companies, own, person, isDownloaded, sealed, day }: Known): Issuer {
  const { companyId, company } = ownerOf(paper, companies)
  // While the company of a paper is not on this device yet, nobody else signs for it.
  const isMissing = companyId !== null && !company
  const issuer = issuerOf({
    companyId,
    preferences: isMissing ? {} : company ? preferencesOfCompany(company) : own,
    person: isMissing ? null : person,
    day,
  })
  const isLocked = sealed.some(({ row: { type, entity_id: id } }) =>
    company ? type === companyKind.syncsAs && id === company.id : type === preferences.syncsAs,
  )
  const isArriving = !isDownloaded && !issuer.iban
  return { ...issuer, isAway: isLocked ? 'locked' : isArriving ? 'arriving' : null }
}

const noRows: readonly SealedRow[] = []

const openBooks = ({ activeCompanyId }: Companies): Owned => ({ companyId: activeCompanyId ?? undefined })

/** Who writes this paper. Without one, the business whose books are open. */
export function getIssuer(paper?: Paper): Issuer {
  const companies = getCompanies()
  const own = getSingle(preferences)
  return read(paper ?? openBooks(companies), {
    companies,
    own,
    person: profileStore.getState().profile,
    isDownloaded: isDownloaded(),
    sealed: isLoaded(sealedRows) ? getLoaded(sealedRows) : noRows,
    day: taxDayOf(paper),
  })
}

/** Who bills work of these days that has no paper yet: whoever charges VAT by now does older work without it. */
export const getIssuerOfWork = (work: Omit<Paper, 'companyId'>): Issuer =>
  getIssuer({ ...work, ...openBooks(getCompanies()) })

/** Who writes a paper; without one, whoever has the books that are open. */
export function useIssuer(paper?: Paper): Issuer {
  const companies = useCompanies()
  const own = useSingle(preferences)
  const person = useStore(profileStore, ({ profile }) => profile)
  const isHere = useIsDownloaded()
  const sealed = useIfLoaded(sealedRows) ?? noRows
  const { companyId } = paper ?? openBooks(companies)
  const day = taxDayOf(paper)
  return useMemo(
    () => read({ companyId }, { companies, own, person, isDownloaded: isHere, sealed, day }),
    [companyId, companies, own, person, isHere, sealed, day],
  )
}

/** Whether the company of a receipt or an invoice charges VAT: a project has those of several. */
export function useVatStatusOf(): (paper: Owned) => VatStatus {
  const companies = useCompanies()
  const own = useSingle(preferences)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a single business says so in its preferences
  return useMemo(() => {
    const known = new Map<string | null, VatStatus>()
    return (paper) => {
      const { companyId } = ownerOf(paper, companies)
      const status = known.get(companyId) ?? getIssuer({ companyId: companyId ?? undefined }).vatStatus
      known.set(companyId, status)
      return status
    }
  }, [companies, own])
}

/**
 * Says from which numbers an invoice gets its own: the default company goes on with those from before there were
 * several. Without a prefix its company is not here yet, and the invoice has to wait.
 */
export function seriesOf(invoice: Owned): { companyId: string | null; prefix?: string } {
  const { companyId, company } = ownerOf(invoice)
  if (companyId !== null && !company) return { companyId }
  const { invoiceTemplate } = company ? preferencesOfCompany(company) : getSingle(preferences)
  return { companyId, prefix: invoiceTemplate?.invoiceNumberPrefix ?? '' }
}

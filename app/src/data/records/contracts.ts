import { withFields } from '@/shared/utils/shape'
import { statusBySignatures } from '../contracts/statusBySignatures'
import { type InState, recordList, withFile } from '../recordKind'

export interface ContractParty {
  name: string
  company: string
  street: string
  zip: string
  city: string
  country: string
  email: string
  phone: string
  taxId: string
}

export interface ContractDay {
  id: string
  /** "YYYY-MM-DD" */
  date: string
  type: 'prep' | 'shooting' | 'strike'
  notes: string
}

export interface ContractSignature {
  /** A data address. */
  image: string
  name: string
  /** ISO time. */
  signedAt: string
  /** Hash of the content that was signed: a changed contract no longer matches it. */
  contentHash: string
  /** Address that somebody gave who signed by a link. */
  address?: Pick<ContractParty, 'street' | 'zip' | 'city' | 'country'>
}

export interface ContractCompensation {
  compensationType?: 'dayRate' | 'lumpSum'
  lumpSumKind?: 'project' | 'daily'
  lumpSumTotal?: number
  dayRate?: number
  /** The money of all amounts in the contract, where that isn't euros. */
  currency?: string
  travelDayRules?: { halfDayMaxHours?: number }
  overtimeSurcharges?: { hour11?: number; hour12?: number; hour13Plus?: number }
  standardDailyHours?: number
  breakMinutes?: number
  breakIncluded?: boolean
  restTimeViolationPercent?: number
  breakCancellationPercent?: number
  turnaroundMinHours?: number
  breakRules?: { minBreakMinutes?: number; afterHours?: number }
  secondDayAfterHours?: number
}

/** What cancelled days pay by the notice that was given. */
export interface NoticeFeeTier {
  minDays: number
  /** The longest notice of this step; without one it has no end. */
  maxDays?: number | null
  /** A percentage of what was agreed. */
  feePercent: number
}

/** What a customer ordered, as their quote had it. Amounts are net. */
export interface ContractOrder {
  /** Rented things, or a work that has to succeed. */
  template: 'rental_agreement' | 'werkvertrag'
  quoteId: string
  quoteNumber: string
  currency: string
  lines: { id: string; description: string; quantity: number; unit: string; total: number }[]
  /** Net sum after the discount, from which tax and total follow. */
  subtotal: number
  taxAmount: number
  total: number
  /** Why no tax is charged, where none is. */
  taxNote?: string
  /** Whose law holds, as "AT". Older contracts name the German one. */
  lawOf?: string
  terms?: string
}

export interface ContractFormData {
  /** What a customer has ordered. In such contracts the customer is the `contractor`, and nobody's days are paid. */
  order?: ContractOrder
  producer: ContractParty
  contractor: ContractParty
  subject: { projectName: string; position: string; isFreelancer: boolean; productionType: string }
  duration: {
    startDate: string
    endDate: string
    daySchedule: ContractDay[]
    /** Journeys, which older versions would pay like work. */
    travelDays?: Omit<ContractDay, 'type'>[]
  }
  compensation: ContractCompensation
  equipmentRental?: {
    enabled?: boolean
    flatRate?: number
    description?: string
    includesInsurance?: boolean
  }
  optionalClauses?: {
    protectedClients?: string[]
    ndaDurationMonths?: number
    /** Fees for cancelled days, in the order of their notice; without any the contract says nothing of them. */
    cancellationTiers?: NoticeFeeTier[]
  }
  jurisdiction?: string
  governingLaw?: string
  /** Fields that newer versions write are kept. */
  [other: string]: unknown
}

export type ContractLanguage = 'de' | 'en' | 'fr' | 'it'

/** An agreement between a production and somebody of its crew. Only those whom it concerns see it. */
export interface Contract {
  id: string
  projectId: string
  status: string
  formData: ContractFormData
  /** Id of the agreement that holds, or "__none__". */
  tariffId: string
  language: ContractLanguage
  creatorUid?: string
  sentBy?: string | null
  contractorUid?: string | null
  signatureProducer?: ContractSignature | null
  signatureContractor?: ContractSignature | null
  /** The text for which the signatures stand. Another device may have edited the contract before it heard of them. */
  signedForm?: ContractFormData
  /** The scan of a contract that was signed on paper. */
  analogFile?: string | null
  pendingBlobKey?: string
  pendingClientToken?: string
  /** Earlier versions that somebody had signed. */
  signedVersions?: SignedVersion[]
  /** When the server last changed the copy that both sides read, as far as this record knows it. */
  sharedAt?: string
  deleted?: boolean
  createdAt?: string
  updatedAt?: string
}

export interface SignedVersion
  extends Pick<
    Contract,
    | 'formData'
    | 'language'
    | 'tariffId'
    | 'signatureProducer'
    | 'signatureContractor'
    | 'analogFile'
    | 'pendingBlobKey'
    | 'pendingClientToken'
  > {
  id: string
  replacedAt: string
}

declare module '@/types/appState' {
  interface AppState {
    contracts: InState<typeof contracts>
  }
}

/** How far a contract can be once it was put before both sides. */
const signingSteps = [
  'sent',
  'pending_signature',
  'signed_producer',
  'signed_contractor',
  'fully_signed',
  'analog_uploaded',
]

export const contracts = recordList<Contract>('contracts', {
  isSensitive: true,
  historyOf: ({ projectId }) => projectId,
  editedAt: 'updatedAt',
  goesWith: {
    by: ['projectId'],
    // A signed contract binds whoever signed it, whatever becomes of the project.
    stays: ({ signatureProducer, signatureContractor, analogFile, signedVersions = [] }) =>
      Boolean(signatureProducer || signatureContractor || analogFile || signedVersions.length),
  },
  ledBy: withFile('analogFile'),
  bookkeeping: ['sharedAt'],
  firstSteps: { status: signingSteps },
  isFurtherAlways: true,
  // Each side may have signed on a device of its own.
  recount: (merged) =>
    signingSteps.includes(merged.status) && (merged.signatureProducer || merged.signatureContractor)
      ? withFields(merged, { status: statusBySignatures(merged) })
      : merged,
  refersTo: {
    projectId: 'projects',
    quoteId: 'customerQuotes',
    creatorUid: null,
    contractorUid: null,
    taxId: null,
    tariffId: null,
  },
})

import { record, withFields, withShapes } from '@/shared/utils/shape'
import { emptyParty } from '../../contracts/emptyParty'
import type { Contract, ContractFormData, ContractParty } from '../contracts'

const partyFields = Object.keys(emptyParty) as (keyof ContractParty)[]

const isParty = (stored: unknown): stored is ContractParty =>
  partyFields.every((field) => typeof record(stored)[field] === 'string')

function readParty(stored: unknown): ContractParty {
  if (isParty(stored)) return stored
  const given = record(stored)
  const missing = partyFields.filter((field) => typeof given[field] !== 'string')
  return { ...emptyParty, ...given, ...Object.fromEntries(missing.map((field) => [field, ''])) }
}

/** Every part of a form is there, whatever an older file lacks. What was signed keeps its words, or its hash would change. */
function readFormData(stored: unknown, isSigned: boolean): ContractFormData {
  const form: Partial<ContractFormData> = record(stored)
  const subject: Partial<ContractFormData['subject']> = record(form.subject)
  const duration: Partial<ContractFormData['duration']> = record(form.duration)
  const isWhole =
    (isSigned ? form.producer && form.contractor : isParty(form.producer) && isParty(form.contractor)) &&
    form.subject &&
    Array.isArray(duration.daySchedule) &&
    form.compensation
  if (isWhole) return form as ContractFormData
  return {
    ...form,
    producer: readParty(form.producer),
    contractor: readParty(form.contractor),
    subject: { projectName: '', position: '', isFreelancer: true, productionType: '', ...subject },
    duration: {
      startDate: '',
      endDate: '',
      ...duration,
      daySchedule: Array.isArray(duration.daySchedule) ? duration.daySchedule : [],
    },
    compensation: record(form.compensation),
  }
}

export default (stored: Contract): Contract =>
  withFields(withShapes<Contract>(stored, { status: 'text', tariffId: 'text', language: 'text' }), {
    status: stored.status || 'draft',
    formData: readFormData(stored.formData, Boolean(stored.signatureProducer || stored.signatureContractor)),
    tariffId: stored.tariffId || '__none__',
    language: (['de', 'en', 'fr', 'it'] as const).find((known) => known === stored.language) ?? 'de',
  })

import {
  type ExternalEntityMapping,
  externalEntityMappings as kind,
} from '@/data/records/externalEntityMappings'
import { nowIso } from '@/shared/utils/plain'
import { addRecord, getRecord, getRecords, removeRecord, updateRecord } from '../records'

type Fields = Omit<ExternalEntityMapping, 'id' | 'createdAt' | 'updatedAt'>

const getByInternalId = (provider: string, entityType: string, internalId: string) =>
  getRecords(kind).find(
    (one) => one.provider === provider && one.entityType === entityType && one.internalId === internalId,
  )
const getByExternalId = (provider: string, externalId: string) =>
  getRecords(kind).find((one) => one.provider === provider && one.externalId === externalId)

/** Which record of ours is which one in another program. */
export const externalMappings = {
  getAll: () => getRecords(kind),
  getByProvider: (provider: string) => getRecords(kind).filter((one) => one.provider === provider),
  getByInternalId,
  getByExternalId,
  create: (fields: Fields): ExternalEntityMapping =>
    addRecord(kind, { ...fields, createdAt: nowIso(), updatedAt: nowIso() }),
  update: (id: string, patch: Partial<Fields>): ExternalEntityMapping | null =>
    updateRecord(kind, id, { ...patch, updatedAt: nowIso() }) ?? null,
  delete: (id: string): void => {
    if (getRecord(kind, id)) removeRecord(kind, id)
  },
  resolveToExternal: (...keys: Parameters<typeof getByInternalId>) =>
    getByInternalId(...keys)?.externalId ?? null,
  resolveToInternal: (...keys: Parameters<typeof getByExternalId>) =>
    getByExternalId(...keys)?.internalId ?? null,
  hasMapping: (...keys: Parameters<typeof getByInternalId>) => !!getByInternalId(...keys),
}

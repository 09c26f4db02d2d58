/*
 * Turns the two Maps of a project diff into plain objects and back, because JSON writes a Map as
 * an empty object. No diff stays undefined both ways.
 */
import type { ProjectDiff } from '@/data/projects'
import { isRecord } from '@/shared/utils/plain'
import type { SerializedDiff } from './snapshotTypes'

export const serializeDiff = (diff: ProjectDiff | undefined): SerializedDiff | undefined =>
  diff && {
    ...diff,
    itemChangesById: Object.fromEntries(diff.itemChangesById),
    categoryChanges: Object.fromEntries(diff.categoryChanges),
  }

/**
 * Anything but a record gives an empty Map. Keys come back as strings.
 */
const mapOf = (entries: unknown) => new Map(isRecord(entries) ? Object.entries(entries) : [])

export const reviveDiff = (diff: SerializedDiff | undefined): ProjectDiff | undefined =>
  diff && {
    ...diff,
    itemChangesById: mapOf(diff.itemChangesById) as ProjectDiff['itemChangesById'],
    categoryChanges: mapOf(diff.categoryChanges) as ProjectDiff['categoryChanges'],
  }

import type { Quote } from '@/data/records/customerQuotes'
import { projects } from '@/data/records/projects'
import { getRecord } from '../records'

/** The project of a quote as its paper calls it, which may have got its name after the quote was begun. */
export const projectNameOf = ({ projectId, customerSnapshot }: Quote): string | undefined =>
  getRecord(projects, projectId ?? '')?.name ?? customerSnapshot?.projectNameAtCreation

import type { ProjectDiff, ProviderNameContext } from '@/data/projects'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import type { OpenRecord, Project } from '@/types'
import type { MakeOptions } from './makeDocument'

/** The copy of a project that crosses into the worker. */
export interface PdfSnapshot {
  schemaVersion: '1.0'
  documentId: string
  createdAtISO: string
  /** Language of the document ("en", "de"). */
  locale: string
  data: {
    project: Project
    totals: { categories: number; items: number }
  }
}

export type PdfLookUp = (key: string, english: string) => string

export interface PdfTheme {
  brand: string
  accent: string
  text: string
  item: string
  details: string
  quantity: string
  status: string
  category: string
  muted: string
  line: string
  faintLine: string
  headerFill: string
}

/** A shot with its pictures; `data` of an asset is the embedded picture. */
export interface PdfShot extends OpenRecord {
  media_assets?: (OpenRecord & { type?: string; uri?: string; data?: string })[]
}

/** Whom to ring at a provider. */
export interface PdfContact {
  /** What the provider is: "Rental", "Crew". */
  kind: string
  name: string
  /** Person, telephone and mail, as far as they are known. */
  lines: readonly string[]
}

/** What one provider brings, in a list that is divided by them. */
export interface PdfGroup extends Pick<Project, 'categories' | 'temporaryGear'> {
  name: string
  contact?: PdfContact | undefined
  diff?: ProjectDiff | undefined
}

/** What the document shows; everything here crosses into the worker. */
export interface PdfContentOptions extends OpenRecord {
  /** Changes since the last exported version; absent prints the list without marks. */
  diff?: ProjectDiff
  /** Number of the version that `diff` compares with. */
  baselineVersion?: number
  /** Number printed in the title; the project's next version by default. */
  version?: number
  /** The provider whose gear alone is listed; absent for the whole list. */
  part?: string
  /** The user's own logo, as a data address. */
  logo?: string | undefined
  /** The whole list once more, by who brings it; absent for one list. */
  groups?: readonly PdfGroup[]
  /** Stand below the title. */
  contacts?: readonly PdfContact[]
  /** Who supplies each row; on by default. */
  showProviders?: boolean
  /** Each row's status, where it is more than "needed"; off by default. */
  showStatus?: boolean
  /** What is wrong with a row, by its id: it stands below the name. */
  warnings?: Readonly<Record<string, string>>
  /** The project's notes, below the title; off by default. */
  includeProjectNotes?: boolean
  /** The user's preference of the same name. */
  cameraColors?: unknown
  /** Records whose components are listed below the rows that they supply. */
  ownedGear?: readonly OwnedGearItem[]
  shots?: PdfShot[]
  /** Pictures of shots in black and white only. */
  wireframeMode?: boolean
}

export interface PdfExportOptions extends PdfContentOptions, MakeOptions {
  filenameFormat?: string
  /** Where the names of providers come from. */
  providerNames?: Omit<ProviderNameContext, 'project' | 't'>
}

export interface SerializedDiff extends Omit<ProjectDiff, 'itemChangesById' | 'categoryChanges'> {
  itemChangesById: OpenRecord
  categoryChanges: OpenRecord
}

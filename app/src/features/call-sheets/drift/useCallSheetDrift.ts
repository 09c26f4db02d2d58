import { useMemo } from 'react'
import { type CallSheetDrift, describeCallSheetDrift } from '@/data/call-sheets'
import type { CallSheetSnapshot } from '@/data/records/project-sections/callSheets'

interface DriftSides {
  snapshot: CallSheetSnapshot | undefined
  liveData: Partial<CallSheetSnapshot> | undefined
}

/** What has changed in the project since the sheet was written, section by section. */
export const useCallSheetDrift = ({ snapshot, liveData }: DriftSides): CallSheetDrift =>
  useMemo(() => describeCallSheetDrift(snapshot, liveData), [snapshot, liveData])

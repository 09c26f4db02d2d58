import type { PdfTool } from '@/data/pdf-tools'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'

const nothingChosen = {}

/** Whoever needs small files needs them equally small the next time. */
export default function CompressPdfTool({ tool }: { tool: PdfTool }) {
  const [chosen, setChosen] = usePersistedState<Readonly<Record<string, unknown>>>(
    'pdfTools.compress',
    nothingChosen,
  )
  return <WorkerToolTemplate tool={tool} startValues={chosen} onValues={setChosen} />
}

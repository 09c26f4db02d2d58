import { useProject } from '@/core/projects'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { CallSheetBuilder } from './builder/CallSheetBuilder'
import { SheetList } from './list/SheetList'
import { useSheets } from './useSheets'

/** The call sheets of a project, or the one that the address names. */
export default function CallSheetsTab({ projectId }: ProjectTabProps) {
  const project = useProject(projectId)
  const sheets = useSheets(projectId)
  const [openId, setOpenId] = useSearchParamsState('sheet', '', { replace: false })
  if (!project) return null
  const sheet = project.callSheets?.find(({ id }) => id === openId)
  if (!sheet) return <SheetList project={project} sheets={sheets} onOpen={setOpenId} />
  return (
    <CallSheetBuilder
      key={sheet.id}
      project={project}
      sheet={sheet}
      editSheet={(change, options) => sheets.edit(sheet.id, change, options)}
    />
  )
}

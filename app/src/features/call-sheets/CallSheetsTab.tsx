import { useProject } from '@/core/projects'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useSearchParamsState } from '@/shared/hooks/ui/useSearchParamsState'
import { BriefView } from './brief/BriefView'
import { useBriefDialog } from './brief/useBriefDialog'
import { useBriefs } from './brief/useBriefs'
import { CallSheetBuilder } from './builder/CallSheetBuilder'
import { SheetList } from './list/SheetList'
import { useSheets } from './useSheets'

/** The call sheets of a project, or the one that the address names. */
export default function CallSheetsTab({ projectId }: ProjectTabProps) {
  const project = useProject(projectId)
  const sheets = useSheets(projectId)
  const [openId, setOpenId] = useSearchParamsState('sheet', '', { replace: false })
  const [briefId, setBriefId] = useSearchParamsState('brief', '', { replace: false })
  const { remove } = useBriefs(projectId)
  const briefDialog = useBriefDialog(project, projectId, setBriefId)
  if (!project) return null
  const brief = project.shootDayBriefs?.find(({ id }) => id === briefId)
  if (brief) {
    return (
      <>
        <BriefView
          key={brief.id}
          project={project}
          brief={brief}
          onEdit={() => briefDialog.edit(brief)}
          onRemove={() => {
            setBriefId('')
            remove(brief)
          }}
        />
        {briefDialog.dialog}
      </>
    )
  }
  const sheet = project.callSheets?.find(({ id }) => id === openId)
  if (!sheet) {
    return (
      <>
        <SheetList
          project={project}
          sheets={sheets}
          onOpen={setOpenId}
          onOpenBrief={setBriefId}
          onImport={briefDialog.add}
          banner={briefDialog.banner}
        />
        {briefDialog.dialog}
      </>
    )
  }
  return (
    <CallSheetBuilder
      key={sheet.id}
      project={project}
      sheet={sheet}
      editSheet={(change, options) => sheets.edit(sheet.id, change, options)}
    />
  )
}

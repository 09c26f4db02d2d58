import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useProjectComments } from '@/core/collab/projectComments'
import { findProject } from '@/core/projects'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { openComments } from '@/shared/services/talkState'
import { useGearList } from './gearListView'
import { openItemComments } from './rows/commentCounts'

/** News of a comment leads to the row or category that it is about. */
export function CommentLink() {
  const { t } = useTranslation()
  const { projectId, view } = useGearList()
  const [parameters, setParameters] = useSearchParams()
  const wanted = parameters.get('comment')
  const { comments } = useProjectComments(projectId)
  const placeId = wanted && comments.find(({ id }) => id === wanted)?.place_id

  useEffect(() => {
    if (!placeId) return
    setParameters(
      (before) => {
        before.delete('comment')
        return before
      },
      { replace: true },
    )
    const project = findProject(projectId)
    const category = [...(project?.categories ?? []), ...(project?.temporaryGear ?? [])].find(
      ({ id }) => id === placeId,
    )
    if (category) openComments({ projectId, ids: [placeId], name: categoryDisplayName(t, category.name) })
    else if (!openItemComments(projectId, placeId)) {
      return void showToast({
        message: t('comments.gone', 'What the comment is about is no longer on the list'),
      })
    }
    view.setState({ wantedItemId: placeId })
  }, [placeId, projectId, view, setParameters, t])
  return null
}

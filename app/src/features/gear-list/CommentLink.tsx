import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { useProjectComments } from '@/core/collab/projectComments'
import { categoryDisplayName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { openComments } from '@/shared/services/talkState'
import { findCategory } from './findRows'
import { useGearList } from './gearListView'
import { openItemComments } from './rows/commentCounts'

/** News of a comment leads to the row or category that it is about, and to the comment alone where that is gone. */
export function CommentLink() {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  const projectId = holder.id
  const [parameters, setParameters] = useSearchParams()
  const wanted = parameters.get('comment')
  const { comments } = useProjectComments(projectId)
  const comment = wanted ? comments.find(({ id }) => id === wanted) : undefined
  const placeId = comment?.place_id
  const placeName = comment?.place_name

  useEffect(() => {
    if (!placeId) return
    setParameters(
      (before) => {
        before.delete('comment')
        return before
      },
      { replace: true },
    )
    const category = findCategory(holder.find(), placeId)
    if (category) openComments({ projectId, ids: [placeId], name: categoryDisplayName(t, category.name) })
    else if (!openItemComments(holder, placeId)) {
      const name = placeName || t('comments.deletedItem', 'Deleted item')
      return openComments({ projectId, ids: [placeId], name })
    }
    view.setState({ wantedItemId: placeId })
  }, [placeId, placeName, projectId, holder, view, setParameters, t])
  return null
}

import { Send, X } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { askCollab } from '@/core/collab/askCollab'
import { refreshChangeRequests } from '@/core/collab/changeRequests'
import { useGearItem } from '@/core/projects'
import { useMutation } from '@/core/query'
import {
  longestContent,
  longestTitle,
  sendChangeRequest,
  type UnsentChangeRequest,
} from '@/data/collab/changeRequests'
import { keepDraft, readDraft } from '@/data/collab/chat/drafts'
import { enqueueSideEffect } from '@/data/sync/side-effects/queue'
import { useTranslation } from '@/i18n'
import { Button, IconButton, TextArea, TextField } from '@/shared/components'
import { sharingError } from '@/shared/components/collab/sharingError'
import { showToast } from '@/shared/services/showToast'

const titleDraft = 'request.title'
const textDraft = 'request.text'

interface AskForChangeProps {
  projectId: string
  /** The row that the request is about. */
  itemId: string | undefined
}

export function AskForChange({ projectId, itemId }: AskForChangeProps) {
  const { t } = useTranslation()
  const [title, setTitle] = useState(() => readDraft(projectId, titleDraft))
  const [content, setContent] = useState(() => readDraft(projectId, textDraft))
  const [id, setId] = useState(() => crypto.randomUUID())
  const [isAboutItem, setIsAboutItem] = useState(true)
  const item = useGearItem(projectId, itemId ?? '')

  const change = (next: { title?: string; content?: string }) => {
    if (next.title !== undefined) {
      setTitle(next.title)
      keepDraft(projectId, next.title, titleDraft)
    }
    if (next.content !== undefined) {
      setContent(next.content)
      keepDraft(projectId, next.content, textDraft)
    }
  }

  const ask = useMutation({
    async mutationFn(request: UnsentChangeRequest) {
      if (!navigator.onLine) {
        await enqueueSideEffect('change-request', request, { clientToken: request.id })
        return t('changeRequests.waits', 'Your request leaves as soon as there is a network')
      }
      await askCollab((client) => sendChangeRequest(client, request))
      return t('changeRequests.sent', 'Request sent')
    },
    onSuccess(message) {
      change({ title: '', content: '' })
      setId(crypto.randomUUID())
      refreshChangeRequests()
      showToast({ type: 'success', message })
    },
    onError: (error) => showToast({ type: 'error', message: sharingError(t, error) }),
  })

  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    if (!title.trim() || ask.isLoading) return
    ask.mutate({
      id,
      projectId,
      title: title.trim(),
      content: content.trim(),
      item_id: (isAboutItem && item?.id) || null,
    })
  }

  return (
    <form className="ask-for-change" noValidate onSubmit={handleSubmit}>
      {item && isAboutItem && (
        <p className="line">
          <span className="clip">{t('changeRequests.about', 'About {name}', { name: item.name })}</span>
          <IconButton
            size="sm"
            icon={X}
            label={t('changeRequests.notAbout', 'About the whole project instead')}
            onClick={() => setIsAboutItem(false)}
          />
        </p>
      )}
      <TextField
        label={t('changeRequests.what', 'What should change?')}
        placeholder={t('changeRequests.example', 'One more 32 mm')}
        maxLength={longestTitle}
        value={title}
        onChange={(text) => change({ title: text })}
      />
      <TextArea
        label={t('changeRequests.why', 'Why, or how (optional)')}
        rows={2}
        maxLength={longestContent}
        value={content}
        onChange={(text) => change({ content: text })}
      />
      <Button
        type="submit"
        variant="primary"
        icon={Send}
        className="justify-self-start"
        busy={ask.isLoading}
        disabled={!title.trim()}
      >
        {t('changeRequests.ask', 'Ask for a change')}
      </Button>
    </form>
  )
}

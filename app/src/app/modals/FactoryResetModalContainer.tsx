import { useEffect, useRef, useState } from 'react'
import { useCloudSyncConsent, useCurrentUid } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, Slate, SlateCell, TextField } from '@/shared/components'
import { useModalsContext, useStorageActionsContext } from '@/shared/contexts/appContexts'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'

export default function FactoryResetModalContainer() {
  const { showFactoryResetModal } = useModalsContext()
  // A closed dialog forgets the typed word, which has to be typed each time.
  return showFactoryResetModal && <FactoryResetDialog />
}

function FactoryResetDialog() {
  const { t } = useTranslation()
  const { factoryResetModalStage, isFactoryResetting, closeFactoryResetModal, onFactoryResetModalPrimary } =
    useModalsContext()
  const [typed, setTyped] = useState('')
  const safeChoice = useRef<HTMLButtonElement>(null)
  const wordField = useRef<HTMLInputElement>(null)
  const word = t('storage.reset.word', 'RESET')
  const uid = useCurrentUid()
  const { status } = useCloudSyncConsent(uid)
  // While the server can't be asked, an account may hold everything.
  const isSynced = status === 'granted' || (uid !== null && status === 'unknown')
  const isLastStep = factoryResetModalStage === 'confirm'
  const isConfirmed = typed.trim().toLowerCase() === word.toLowerCase()
  useEffect(() => {
    if (isLastStep) wordField.current?.focus()
  }, [isLastStep])

  return (
    <Dialog
      isOpen
      // Nothing closes a running reset: the page loads anew.
      onClose={() => !isFactoryResetting && closeFactoryResetModal()}
      onSubmit={() => (!isLastStep || isConfirmed) && onFactoryResetModalPrimary()}
      role="alertdialog"
      width={480}
      initialFocus={safeChoice}
      title={t('storage.reset.title', 'Delete everything on this device')}
      description={
        isLastStep
          ? t(
              'storage.reset.last',
              'A backup file is saved, then everything is deleted and Kelvora starts anew.',
            )
          : isSynced
            ? t(
                'storage.reset.explainSynced',
                'This deletes everything that Kelvora keeps on this device. What is in your account stays there, and comes back when you sign in. A backup file is saved first.',
              )
            : t(
                'storage.reset.explain',
                'This deletes all projects, devices, contacts and settings that Kelvora keeps here, for good. A backup file is saved first, so that you can bring them back.',
              )
      }
      actions={
        <>
          <Button ref={safeChoice} onClick={closeFactoryResetModal} disabled={isFactoryResetting}>
            {t('ui.cancel', 'Cancel')}
          </Button>
          <Button
            type="submit"
            variant="danger"
            busy={isFactoryResetting}
            disabled={isLastStep && !isConfirmed}
          >
            {isFactoryResetting
              ? t('storage.reset.busy', 'Resetting…')
              : isLastStep
                ? t('storage.reset.delete', 'Confirm')
                : t('storage.reset.next', 'Continue')}
          </Button>
        </>
      }
    >
      {isLastStep ? (
        <TextField
          ref={wordField}
          label={t('storage.reset.confirm', 'Type {word} to delete everything.', { word })}
          value={typed}
          onChange={setTyped}
          disabled={isFactoryResetting}
          autoComplete="off"
          autoCapitalize="characters"
          spellCheck={false}
        />
      ) : (
        <WhatGoes />
      )}
    </Dialog>
  )
}

function WhatGoes() {
  const { t } = useTranslation()
  const { projectsCount, templatesCount, deviceLibraryCount } = useStorageActionsContext().dataStats
  const isOnline = useOnlineStatus()
  return (
    <>
      <Slate className="-ml-3.5">
        <SlateCell caption={t('storage.reset.projects', 'Projects')}>{projectsCount}</SlateCell>
        <SlateCell caption={t('storage.reset.templates', 'Templates')}>{templatesCount}</SlateCell>
        <SlateCell caption={t('storage.reset.devices', 'Devices added')}>{deviceLibraryCount}</SlateCell>
      </Slate>
      {!isOnline && (
        <Notice tone="warning" className="mt-3">
          {t(
            'storage.reset.offline',
            'You are offline. After the reset, Kelvora opens only once there is a network.',
          )}
        </Notice>
      )}
    </>
  )
}

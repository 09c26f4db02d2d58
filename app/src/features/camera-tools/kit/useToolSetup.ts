import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { decodeToolState, encodeToolState, useToolUrlSync } from '@/shared/hooks/ui/useToolUrlSync'
import { showToast } from '@/shared/services/showToast'
import { getAppOrigin } from '@/shared/utils/getAppOrigin'
import { isRecord } from '@/shared/utils/plain'
import { changesOf, lastSetupOf, noteSetup, saveSetup, type ToolSetup } from './toolSetup'

/** Longer addresses are cut off by some servers and messengers. */
const longestLink = 8192
const calm = 300
const urlKey = 'setup'

/** Undefined for what is no setup at all; its fields are checked one by one. */
function readSetup<Setup extends object>(tool: ToolSetup<Setup>, text: string | null): Setup | undefined {
  const stored = decodeToolState<unknown>(text)
  return isRecord(stored) ? tool.read(stored) : undefined
}

type Change<Setup> = Partial<Setup> | ((before: Setup) => Partial<Setup>)

/**
 * The setup of a tool. A link wins over what this device used last, and replaces that only once somebody changes it: to
 * look at a colleague's frame lines costs nobody their own.
 */
export function useToolSetup<Setup extends object>(tool: ToolSetup<Setup>) {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  // Figures that wait until a slider rests would otherwise begin with the former setup.
  const [setup, setSetup] = useState(() => {
    const linked = readSetup(tool, new URLSearchParams(search).get(urlKey))
    return linked ?? lastSetupOf(tool) ?? tool.defaults
  })
  const isOwn = useRef(false)

  useToolUrlSync({
    urlKey,
    state: setup,
    setState: setSetup,
    serialize: (state) => {
      const text = encodeToolState(changesOf(tool, state))
      return text.length > longestLink ? '' : text // This device keeps the setup all the same.
    },
    deserialize: (text) => readSetup(tool, text),
    onUnreadable: () =>
      void showToast({
        type: 'warning',
        topic: 'toolLink',
        message: t('cameraTools.linkBroken', 'This link is not whole. Copy it again where it came from.'),
      }),
  })

  useLayoutEffect(() => {
    if (!isOwn.current) return
    noteSetup(tool, setup)
    const timer = setTimeout(() => saveSetup(tool), calm)
    return () => clearTimeout(timer)
  }, [setup, tool])
  useEffect(() => {
    const save = () => saveSetup(tool)
    window.addEventListener('pagehide', save)
    return () => {
      window.removeEventListener('pagehide', save)
      save()
    }
  }, [tool])

  const change = useCallback((fields: Change<Setup>) => {
    isOwn.current = true
    setSetup((before) => ({ ...before, ...(typeof fields === 'function' ? fields(before) : fields) }))
  }, [])

  const latest = useRef(setup)
  useLayoutEffect(() => {
    latest.current = setup
  }, [setup])
  /** Null where the setup is too long for a link. */
  const makeLink = useCallback((): string | null => {
    const changes = changesOf(tool, latest.current)
    // An empty link would open what its reader used last.
    const text = encodeToolState(Object.keys(changes).length ? changes : { ...tool.defaults })
    return text.length > longestLink ? null : `${getAppOrigin()}${pathname}?setup=${text}`
  }, [tool, pathname])
  return { setup, change, makeLink }
}

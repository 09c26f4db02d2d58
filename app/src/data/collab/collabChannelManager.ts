import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js'
import { reportInfo, reportWarn } from '@/shared/services/logger'

type Client = Pick<SupabaseClient, 'channel' | 'removeChannel' | 'getChannels'>
type Callback = (payload: Record<string, unknown>) => void
type Timer = ReturnType<typeof setTimeout>

export interface TableBinding {
  event: '*' | 'INSERT' | 'UPDATE' | 'DELETE'
  schema?: string
  table: string
  /** The rows that count, as in "project_id=eq.p1". */
  filter?: string
}

type Handler = { callback: Callback } & (
  | { type: 'postgres'; config: TableBinding }
  | { type: 'broadcast'; config: { event: string } }
)

interface ProjectChannel {
  /** Null until somebody is signed in. */
  channel: RealtimeChannel | null
  handlers: Handler[]
  subscribeState: 'idle' | 'pending' | 'subscribed'
  reconnectTimer?: Timer | undefined
  rebindTimer?: Timer | undefined
  rebindDeadline: number
  reconnectAttempts: number
  lastJoinAt: number
  releaseWaitStartedAt: number
}

const reconnectBaseMs = 1000
const reconnectLimitMs = 30_000
const jitter = 0.3
const heartbeatMs = 15_000
const closeGraceMs = 5000
const releaseLimitMs = 3000
const releasePollMs = 50
const rebindDelayMs = 30
const rebindLimitMs = 200

const source = 'collabChannelManager'
const quietStates: readonly string[] = ['joined', 'joining', 'leaving']

export const topicOf = (projectId: string): string => `project:${projectId}`

/**
 * One live channel for each project, however many features listen there. It may be made anew at any time, so handlers
 * are kept as data and tied to each new one; nobody else touches the channel itself.
 */
export function createChannelManager() {
  let client: Client | null = null
  let heartbeat: ReturnType<typeof setInterval> | undefined
  const projects = new Map<string, ProjectChannel>()
  const joinListeners = new Map<string, Set<() => void>>()

  function add(projectId: string, handler: Handler): () => void {
    const project = projects.get(projectId) ?? {
      channel: null,
      handlers: [],
      subscribeState: 'idle',
      rebindDeadline: 0,
      reconnectAttempts: 0,
      lastJoinAt: 0,
      releaseWaitStartedAt: 0,
    }
    projects.set(projectId, project)
    watchHealth()
    project.handlers.push(handler)
    const isLive = project.channel && project.subscribeState === 'subscribed'
    // A channel takes no more bindings to tables once it has joined.
    if (isLive && handler.type === 'broadcast') bind(project.channel as RealtimeChannel, handler)
    else scheduleRebind(projectId, project)
    let isGone = false
    return () => {
      if (isGone) return
      isGone = true
      project.handlers = project.handlers.filter((other) => other !== handler)
      if (!project.handlers.length && projects.get(projectId) === project) teardownProjectChannel(projectId)
    }
  }

  function bind(channel: RealtimeChannel, { type, config, callback }: Handler) {
    if (type === 'broadcast') channel.on('broadcast', config, callback)
    else channel.on('postgres_changes' as never, { schema: 'public', ...config }, callback as never)
  }

  /** Features that begin together cause one new channel. */
  function scheduleRebind(projectId: string, project: ProjectChannel) {
    const now = Date.now()
    project.rebindDeadline ||= now + rebindLimitMs
    clearTimeout(project.rebindTimer)
    const delay = Math.max(0, Math.min(rebindDelayMs, project.rebindDeadline - now))
    project.rebindTimer = setTimeout(() => rebuildProjectChannel(projectId), delay)
  }

  function clearTimers(project: ProjectChannel) {
    clearTimeout(project.reconnectTimer)
    clearTimeout(project.rebindTimer)
    project.reconnectTimer = undefined
    project.rebindTimer = undefined
    project.rebindDeadline = 0
  }

  function drop(project: ProjectChannel) {
    const { channel } = project
    project.channel = null // first: removing it reports at once that it has closed, as if it had failed
    if (channel) client?.removeChannel(channel).catch(() => {}) // it is gone, one way or the other
  }

  function rebuildProjectChannel(projectId: string): void {
    const project = projects.get(projectId)
    if (!project || !client) return
    clearTimers(project)
    drop(project)
    project.releaseWaitStartedAt ||= Date.now()
    // The client would answer the old channel as long as it still holds it.
    const isHeld = client.getChannels().some(({ topic }) => topic === `realtime:${topicOf(projectId)}`)
    if (isHeld && Date.now() - project.releaseWaitStartedAt < releaseLimitMs) {
      project.subscribeState = 'pending'
      project.reconnectTimer = setTimeout(() => {
        if (projects.get(projectId)?.handlers.length) rebuildProjectChannel(projectId)
      }, releasePollMs)
      return
    }
    project.releaseWaitStartedAt = 0
    const channel = client.channel(topicOf(projectId), { config: { private: true } })
    for (const handler of project.handlers) bind(channel, handler)
    project.channel = channel
    project.subscribeState = 'subscribed'
    project.lastJoinAt = Date.now()
    channel.subscribe((status) => {
      if (project.channel !== channel) return // of one that was replaced
      if (status !== 'SUBSCRIBED') return scheduleChannelReconnect(projectId)
      project.reconnectAttempts = 0
      for (const listener of joinListeners.get(projectId) ?? []) listener()
    })
  }

  function scheduleChannelReconnect(projectId: string): void {
    const project = projects.get(projectId)
    if (!project || project.reconnectTimer) return
    const base = Math.min(reconnectBaseMs * 2 ** project.reconnectAttempts, reconnectLimitMs)
    const delay = Math.round(Math.max(0, base + base * jitter * (Math.random() * 2 - 1)))
    project.reconnectAttempts += 1
    reportWarn({
      message: `Scheduling channel reconnect for project ${projectId} in ${delay}ms (attempt ${project.reconnectAttempts})`,
      source,
    })
    project.reconnectTimer = setTimeout(() => {
      project.reconnectTimer = undefined
      if (project.handlers.length) rebuildProjectChannel(projectId)
    }, delay)
  }

  function teardownProjectChannel(projectId: string): void {
    const project = projects.get(projectId)
    if (!project) return
    clearTimers(project)
    drop(project)
    projects.delete(projectId)
    joinListeners.delete(projectId)
    watchHealth()
  }

  /** Rests while nobody listens to any project. */
  function watchHealth() {
    if (client && projects.size) heartbeat ??= setInterval(checkHealth, heartbeatMs)
    else {
      clearInterval(heartbeat)
      heartbeat = undefined
    }
  }

  /** Finds channels that have left without a word. */
  function checkHealth() {
    for (const [projectId, project] of projects) {
      const { channel, subscribeState, handlers, reconnectTimer, lastJoinAt } = project
      if (!channel || subscribeState !== 'subscribed' || !handlers.length || reconnectTimer) continue
      const state = String(channel.state)
      if (quietStates.includes(state)) continue
      if (state === 'closed' && Date.now() - lastJoinAt < closeGraceMs) continue
      reportInfo({
        message: `Channel for project ${projectId} drifted to state="${state}" without status callback; recreating`,
        source: `${source}.heartbeat`,
      })
      rebuildProjectChannel(projectId)
    }
  }

  return {
    /** Connects whoever is signed in now. What was asked for before joins at once. */
    connect(next: Client): () => void {
      client = next
      watchHealth()
      for (const projectId of projects.keys()) rebuildProjectChannel(projectId)
      return () => {
        for (const project of projects.values()) {
          clearTimers(project)
          drop(project)
          project.subscribeState = 'idle'
        }
        client = null
        watchHealth()
      }
    },
    subscribeProjectTable: (projectId: string, config: TableBinding, callback: Callback) =>
      add(projectId, { type: 'postgres', config, callback }),
    subscribeProjectBroadcast: (projectId: string, event: string, callback: Callback) =>
      add(projectId, { type: 'broadcast', config: { event }, callback }),
    /** Sends to everybody else there, now or never: what matters later is said again with each join. */
    sendProjectBroadcast(projectId: string, event: string, payload: object): void {
      const channel = projects.get(projectId)?.channel
      if (String(channel?.state) === 'joined') void channel?.send({ type: 'broadcast', event, payload })
    },
    /** Calls back each time the channel has joined, also again: something may have been missed in between. */
    onProjectChannelJoined(projectId: string, listener: () => void): () => void {
      const listeners = joinListeners.get(projectId) ?? new Set()
      joinListeners.set(projectId, listeners.add(listener))
      return () => void listeners.delete(listener)
    },
  }
}

/** The channels of this page. */
export const collabChannelManager = createChannelManager()

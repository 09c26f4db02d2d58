import type { SyncVault } from '../syncPorts'

/** Of somebody whose records nobody encrypts. */
export const plainVault: SyncVault = {
  refresh: async () => {},
  getForm: () => 'plain',
  seal: async (record) => ({ text: record as string, form: 'plain' }),
  open: async (value) => ({ value, form: 'plain' }),
}

const textOf = (form: string, record: unknown) => `${form}|${JSON.stringify(record)}`

/** How one person encrypts, as their server knows it, without the arithmetic. */
export class SharedVault {
  private keyId: string | null = null
  private readonly released = new Set<string>()
  private count = 0

  get hasPassword(): boolean {
    return !!this.keyId && !this.released.has(this.keyId)
  }

  /** What all rows have to be in once everything is at rest. */
  get form(): string {
    return this.hasPassword ? (this.keyId as string) : 'entity'
  }

  switchOff(): void {
    if (this.keyId) this.released.add(this.keyId)
  }

  read(text: unknown): unknown {
    return JSON.parse(String(text).slice(String(text).indexOf('|') + 1))
  }

  /** Of one page: it knows the password only once somebody has entered it there. */
  open(ask: () => void) {
    let known: string | null | undefined
    let key: string | null = null
    const look = () => {
      known = this.form
    }
    const getForm = () => (known === 'entity' || known === undefined || known === key ? known : null)
    const vault: SyncVault = {
      async refresh() {
        ask()
        look()
      },
      getForm,
      async seal(record) {
        const form = getForm()
        if (!form) throw new Error('locked')
        return { form, text: textOf(form, record) }
      },
      open: async (text) => {
        if (typeof text !== 'string') return { value: text }
        const form = text.split('|', 1)[0] ?? ''
        const isOpen = form === 'entity' || form === key || (known && this.released.has(form))
        return isOpen ? { form, value: this.read(text) } : null
      },
    }
    return {
      vault,
      unlock: () => {
        look()
        key = this.keyId
      },
      /** False where another device was faster. */
      setPassword: (): boolean => {
        if (this.hasPassword) return false
        this.keyId = `key${++this.count}`
        look()
        key = this.keyId
        return true
      },
    }
  }
}

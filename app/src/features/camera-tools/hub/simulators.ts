export interface Simulator {
  id: string
  name: string
  manufacturer: 'ARRI' | 'Sony' | 'RED'
  /** The maker's own front page: deeper addresses come and go. */
  url: string
}

/** Where camera makers let people try the menus of their cameras. */
export const simulators: readonly Simulator[] = [
  { id: 'arri', name: 'arri.com', manufacturer: 'ARRI', url: 'https://www.arri.com/' },
  { id: 'red', name: 'red.com', manufacturer: 'RED', url: 'https://www.red.com/' },
  { id: 'sony', name: 'pro.sony', manufacturer: 'Sony', url: 'https://pro.sony/' },
]

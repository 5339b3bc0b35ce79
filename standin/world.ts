/**
 * The stand-in's records. Everything it answers is derived from them, so that what a user does on one screen
 * shows on the next. Each browser has a world of its own, named by its cookie "world": tests never meet.
 */
export class World {
  private kept = new Map<RecordKind<unknown>, unknown>()
  private lastId = 1000

  /** The records of a kind, made when first asked for. */
  get<T>(kind: RecordKind<T>): T {
    if (!this.kept.has(kind)) this.kept.set(kind, kind.make(this))
    return this.kept.get(kind) as T
  }

  nextId(): number {
    return ++this.lastId
  }
}

export interface RecordKind<T> {
  make(world: World): T
}

/** Declares a kind of records: `export const cars = kind(world => makeCars(world))`. */
export const defineRecords = <T>(make: (world: World) => T): RecordKind<T> => ({ make })

const worlds = new Map<string, World>()

export function getWorld(name: string): World {
  const world = worlds.get(name) ?? new World()
  worlds.set(name, world)
  return world
}

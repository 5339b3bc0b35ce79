/**
 * All records of the stand-in back end. All responses are computed from them, so a change that the user makes on one
 * screen is shown on the next one. The cookie "world" of a browser contains the name of its world. Each test uses a
 * different world, so tests don't affect each other.
 */
export class World {
  private records = new Map<RecordKind<unknown>, unknown>()
  private lastId = 1000

  /** Returns the records of a kind. Creates the sample records when it is called for the first time. */
  get<T>(kind: RecordKind<T>): T {
    if (!this.records.has(kind)) this.records.set(kind, kind.createInitial(this))
    return this.records.get(kind) as T
  }

  nextId(): number {
    return ++this.lastId
  }
}

export interface RecordKind<T> {
  createInitial(world: World): T
}

/** Declares a kind of records: `export const cars = defineRecords(world => createCars(world))`. */
export const defineRecords = <T>(createInitial: (world: World) => T): RecordKind<T> => ({
  createInitial,
})

const worlds = new Map<string, World>()

/** Returns the world with this name. The first call creates it. */
export function getWorld(name: string): World {
  const existingWorld = worlds.get(name)
  if (existingWorld) return existingWorld
  const world = new World()
  worlds.set(name, world)
  return world
}

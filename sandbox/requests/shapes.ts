/**
 * What the app may send, read from the types that it is compiled against, so that no request is described twice.
 * An answer's shape fills in what is missing; a request's must refuse, so it keeps every choice of a union.
 */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type TypeScript from 'typescript'
import { apiFiles, findDeclarations, openTypes, type Types } from '../../scripts/shapes.ts'
import type { Order, Packet, SignIn } from '../../src/plugins/calling/webrtc/protocol.ts'
import type { Args, Operation } from '../../src/plugins/im/protocol.ts'

/** The kinds of value that may stand in one place; `true` is any text or any number, a list only these. */
export interface RequestShape {
  isAny?: boolean
  isOptional?: boolean
  isNullable?: boolean
  isFlag?: boolean
  texts?: true | string[]
  numbers?: true | number[]
  rows?: RequestShape
  fields?: Record<string, RequestShape>
  /** Of a record whose names are free. */
  entries?: RequestShape
}

/** What comes in over the sockets. */
interface Frames {
  im: { [Name in Operation]: Args<Name> }
  callSignIn: SignIn
  callPacket: Packet<Order>
}

interface RequestShapes {
  /** The record of each declared call that has one, by its path. */
  calls: Record<string, RequestShape>
  frames: Record<keyof Frames, RequestShape>
}

const THIS_FILE = join(import.meta.dirname, 'shapes.ts')
const CACHE = join(import.meta.dirname, '../../.cache/request-shapes.json')

function createReader({ ts, checker }: Types) {
  const { TypeFlags } = ts

  function choicesOf<Value>(members: TypeScript.Type[]) {
    if (!members.length) return undefined
    return members.every(member => member.isLiteral()) ? members.map(({ value }) => value as Value) : true
  }

  /** The records of a union count as one; a field that only some of them have is optional. */
  function fieldsOf(records: TypeScript.Type[], outer: TypeScript.Type[]) {
    const names = new Set(records.flatMap(record => record.getProperties().map(({ name }) => name)))
    const typesOf = (name: string) =>
      records
        .map(record => record.getProperty(name))
        .map(field => (field ? checker.getTypeOfSymbol(field) : checker.getUndefinedType()))
    return Object.fromEntries([...names].map(name => [name, shapeOf(typesOf(name), outer)]))
  }

  /** Of a value that has one of these types. */
  function shapeOf(types: TypeScript.Type[], outer: TypeScript.Type[] = []): RequestShape {
    const members = types.flatMap(type => (type.isUnion() ? type.types : [type]))
    const having = (flags: TypeScript.TypeFlags) => members.filter(member => member.flags & flags)
    const has = (flags: TypeScript.TypeFlags) => having(flags).length > 0 || undefined
    // A tree is checked down to where it repeats itself.
    if (has(TypeFlags.Any | TypeFlags.Unknown) || members.some(member => outer.includes(member)))
      return { isAny: true }
    const compounds = having(TypeFlags.Object | TypeFlags.Intersection)
    const lists = compounds.filter(type => checker.isArrayLikeType(type))
    const records = compounds.filter(type => !lists.includes(type))
    const inside = [...records, ...outer]
    const rows = lists.flatMap(list => list.getNumberIndexType() ?? [])
    const entries = records.flatMap(record => record.getStringIndexType() ?? [])
    return {
      isOptional: has(TypeFlags.Undefined),
      isNullable: has(TypeFlags.Null),
      isFlag: has(TypeFlags.BooleanLike),
      texts: choicesOf<string>(having(TypeFlags.StringLike)),
      numbers: choicesOf<number>(having(TypeFlags.NumberLike)),
      rows: lists.length ? shapeOf(rows, outer) : undefined,
      fields: records.length ? fieldsOf(records, inside) : undefined,
      entries: entries.length ? shapeOf(entries, inside) : undefined,
    }
  }
  return shapeOf
}

/** Takes a second or two. `sources` are the project's files that the compiler has read for it. */
function readShapes() {
  const types = openTypes([...apiFiles(), THIS_FILE])
  const { ts, program, checker } = types
  const shapeOf = createReader(types)

  // Two declarations may share a path, and one handler then gets the records of both.
  const records = new Map<string, TypeScript.Type[]>()
  for (const { path, args } of findDeclarations(types))
    records.set(path, [...(records.get(path) ?? []), ...args.slice(path.split('/:').length - 1)])
  const calls = [...records].flatMap(([path, same]) => (same.length ? [[path, shapeOf(same)]] : []))

  const declared = program.getSourceFile(THIS_FILE)!.statements.filter(ts.isInterfaceDeclaration)
  const frames = checker.getTypeAtLocation(declared.find(({ name }) => name.text === 'Frames')!)
  return {
    sources: program
      .getSourceFiles()
      .flatMap(({ fileName }) => (fileName.includes('/node_modules/') ? [] : fileName)),
    shapes: { calls: Object.fromEntries(calls), frames: shapeOf([frames]).fields } as RequestShapes,
  }
}

function fingerprintOf(sources: string[]) {
  const hash = createHash('sha1')
  for (const file of new Set([...apiFiles(), ...sources]))
    hash.update(file).update(existsSync(file) ? readFileSync(file) : '')
  return hash.digest('hex')
}

/** Kept on the disk until a source changes, as every test file starts a sandbox of its own. */
function loadShapes(): RequestShapes {
  const kept = existsSync(CACHE) && JSON.parse(readFileSync(CACHE, 'utf8'))
  if (kept && kept.fingerprint === fingerprintOf(kept.sources)) return kept.shapes
  const read = readShapes()
  // Others may be reading it: the new file takes the old one's place when it is whole.
  const draft = `${CACHE}.${crypto.randomUUID()}`
  mkdirSync(dirname(CACHE), { recursive: true })
  writeFileSync(draft, JSON.stringify({ ...read, fingerprint: fingerprintOf(read.sources) }))
  renameSync(draft, CACHE)
  return read.shapes
}

export const requestShapes = loadShapes()

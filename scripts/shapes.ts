/** Reads the types of the declarations in `src/api` as shapes of answers, which the running app can use. */
import { readdirSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, sep } from 'node:path'
import type TypeScript from 'typescript'
import type { Plugin } from 'vite'
import type { RecordShape, Shape } from '../src/api/shape.ts'

interface DeclaredCall {
  file: string
  path: string
  args: readonly TypeScript.Type[]
  result: TypeScript.Type
  /** Where its last argument ends in the file, and whether that is the options. */
  end: number
  hasOptions: boolean
}

const DECLARERS = new Set(['get', 'post', 'postRead', 'postQuery'])
const root = join(import.meta.dirname, '..').replaceAll(sep, '/')
const API_FOLDER = `${root}/src/api/`

const isApiFile = (file: string) => file.startsWith(API_FOLDER) && /(?<!\.test|\/http)\.ts$/.test(file)

export const apiFiles = () =>
  readdirSync(API_FOLDER, { recursive: true, encoding: 'utf8' })
    .map(file => API_FOLDER + file.replaceAll(sep, '/'))
    .filter(isApiFile)

function createShapeReader({ ts, checker }: Types) {
  const { TypeFlags } = ts

  function scalarOf(members: TypeScript.Type[]): Shape {
    const areAll = (flags: TypeScript.TypeFlags) => members.every(member => member.flags & flags)
    if (areAll(TypeFlags.StringLike)) return 'text'
    if (areAll(TypeFlags.BooleanLike)) return 'flag'
    // A switch is `0 | 1 | boolean`.
    if (areAll(TypeFlags.NumberLike | TypeFlags.BooleanLike)) return 'number'
    return areAll(TypeFlags.StringLike | TypeFlags.NumberLike) ? 'scalar' : 'any'
  }

  function compoundOf(type: TypeScript.Type, outer: TypeScript.Type[]): Shape {
    if (checker.isArrayLikeType(type)) return ['list', shapeOf(type.getNumberIndexType()!, outer)]
    if (outer.includes(type)) return ['outer', outer.indexOf(type)]
    const record: RecordShape = {}
    for (const field of type.getProperties())
      record[field.name] = shapeOf(checker.getTypeOfSymbol(field), [type, ...outer])
    return record
  }

  function shapeOf(type: TypeScript.Type, outer: TypeScript.Type[] = []): Shape {
    const all = type.isUnion() ? type.types : [type]
    const has = (flags: TypeScript.TypeFlags) => all.some(member => member.flags & flags)
    const members = all.filter(member => !(member.flags & (TypeFlags.Null | TypeFlags.Undefined)))
    const [only] = members
    if (!only) return 'any'
    const isCompound = members.length === 1 && only.flags & (TypeFlags.Object | TypeFlags.Intersection)
    let shape = isCompound ? compoundOf(only, outer) : scalarOf(members)
    if (has(TypeFlags.Null)) shape = ['nullable', shape]
    return has(TypeFlags.Undefined) ? ['optional', shape] : shape
  }
  return shapeOf
}

/** Takes about a second. */
export function openTypes(files: string[]) {
  const ts = createRequire(import.meta.url)('typescript') as typeof TypeScript
  const program = ts.createProgram(files, {
    strict: true,
    lib: ['lib.es2023.d.ts'],
    types: [],
    moduleResolution: ts.ModuleResolutionKind.Bundler,
    paths: { '@/*': [`${root}/src/*`] },
  })
  return { ts, program, checker: program.getTypeChecker() }
}

export type Types = ReturnType<typeof openTypes>

export function findDeclarations({ ts, program, checker }: Types) {
  const calls: DeclaredCall[] = []

  function visit(node: TypeScript.Node): void {
    if (!ts.isCallExpression(node) || !DECLARERS.has(node.expression.getText()))
      return node.forEachChild(visit)
    const { fileName: file } = node.getSourceFile()
    const [args, result] = node.typeArguments?.map(type => checker.getTypeFromTypeNode(type)) ?? []
    const [path, options] = node.arguments
    if (!args || !result || !path || !ts.isStringLiteral(path))
      throw new Error(`${file}: ${node.getText()} must name its two types, and its path as a plain text`)
    calls.push({
      file,
      path: path.text,
      args: checker.getTypeArguments(args as TypeScript.TypeReference),
      result,
      end: (options ?? path).end,
      hasOptions: Boolean(options),
    })
  }
  for (const file of apiFiles()) visit(program.getSourceFile(file)!)
  return calls
}

function readAnswerShapes() {
  const types = openTypes(apiFiles())
  const shapeOf = createShapeReader(types)
  return findDeclarations(types).map(({ file, end, hasOptions, result }) => ({
    file,
    end,
    hasOptions,
    result: shapeOf(result),
  }))
}

/** Hands each declaration the shape of its result, as a last argument. */
export function answerShapes(): Plugin {
  let calls: ReturnType<typeof readAnswerShapes> | undefined
  return {
    name: 'answer-shapes',
    enforce: 'pre',
    transform(source, id) {
      if (!isApiFile(id)) return
      calls ??= readAnswerShapes()
      let code = source
      for (const { result, end, hasOptions } of calls.filter(({ file }) => file === id).reverse())
        code = `${code.slice(0, end)}${hasOptions ? '' : ', {}'}, ${JSON.stringify(result)}${code.slice(end)}`
      // Every line keeps its number.
      return { code, map: null }
    },
    // A type in one file is part of the shapes of others.
    hotUpdate({ file }) {
      if (!isApiFile(file)) return
      calls = undefined
      this.environment.moduleGraph.invalidateAll()
      this.environment.hot.send({ type: 'full-reload' })
      return []
    },
  }
}

/** The compiler holds a page to the query of the route that it names. Here: that it names its own route. */
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import ts from 'typescript'
import { expect, test } from 'vitest'
import { pageTable } from '../src/pages.ts'

const SRC = join(import.meta.dirname, '../src')

const sources = new Map<string, { imports: string[]; claims: string[] }>()

function readSource(file: string) {
  if (sources.has(file)) return sources.get(file)!
  const text = readFileSync(file, 'utf8')
  const imports = [...text.matchAll(/^import (?!type )[^']*'((?:@|\.\.?)\/[^']+)'/gm)]
    .map(([, name]) => (name!.startsWith('@') ? join(SRC, name!.slice(1)) : join(dirname(file), name!)))
    .map(path => (path.endsWith('.vue') ? path : `${path}.ts`))
    .filter(existsSync)
  const claims = [...text.matchAll(/(?<!`|function )usePage<([^()]+)>\(\)/g)].map(([, type]) => type!)
  sources.set(file, { imports, claims })
  return { imports, claims }
}

/** The types in `usePage<…>()` of a screen and of all that it is built on. */
function findClaims(path: string) {
  const files = new Set([join(SRC, `${path}.vue`)])
  for (const file of files) for (const imported of readSource(file).imports) files.add(imported)
  return [...files].flatMap(file => readSource(file).claims.map(type => ({ path, file, type })))
}

/** The paths that each type stands for, as if it were written at the end of `queries.ts`. */
function resolvePaths(types: string[]) {
  const file = join(SRC, 'queries.ts')
  const host = ts.createCompilerHost({})
  const added = `\ntype Claims = [${types.join()}]`
  host.readFile = name => readFileSync(name, 'utf8') + (join(name) === file ? added : '')
  const options = { strict: true, noResolve: true, lib: ['lib.es5.d.ts'], types: [] }
  const program = ts.createProgram([file], options, host)
  const checker = program.getTypeChecker()
  const claims = checker.getTypeAtLocation(program.getSourceFile(file)!.statements.at(-1)!)
  return checker
    .getTypeArguments(claims as ts.TypeReference)
    .map(type => (type.isUnion() ? type.types : [type]).map(path => (path as ts.StringLiteralType).value))
}

test('no screen reads the query of another route', () => {
  const claims = pageTable.flatMap(({ path }) => findClaims(path))
  const paths = resolvePaths(claims.map(({ type }) => type))
  expect(claims).not.toEqual([])
  expect(claims.filter(({ path }, index) => !paths[index]!.includes(path))).toEqual([])
})

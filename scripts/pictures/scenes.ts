import type { Picture } from './draw.ts'
export const scenes: Record<string, Picture> = {}

/** The name and the version of each environment. */
export const environments = {
  dev: ['开发', '1.1.0'],
  test: ['测试', '1.0.0'],
  pre: ['预生产', '1.1.0'],
  prod: ['正式', '1.0.1'],
  ytest: ['压力生产', '1.1.0'],
} as const

export type EnvKey = keyof typeof environments

export interface Help {
  title: string
  /** A paragraph may open with a highlighted head. */
  paragraphs: (string | [head: string, text: string])[]
  /** The text scrolls in a box of a fixed height. */
  scrolls?: boolean
}

export const libraryHelp: Help = {
  title: '市场因子库说明',
  scrolls: true,
  paragraphs: [
    '该数据库收录与市场行情发展紧密相关的数据，包括宏观、供给、需求三大类影响因子。',
    [
      '宏观因子：',
      '与行情发展相关的宏观层面因子，提供一个把握市场宏观面走势的窗口，例如肉类价格指数、货币汇率等。',
    ],
    ['供给因子：', '与行情发展相关的供给层面因子，集中展示出市场供给方的动向，例如各国肉类的出口量。'],
    ['需求因子：', '与牛肉行情发展相关的需求层面因子，集中展示出市场需求方的趋势，例如中国的肉类到岸量。'],
  ],
}

export const algorithmHelp: Help = {
  title: '算法说明',
  scrolls: true,
  paragraphs: [
    '柯素为您提供了3种因子计算器。',
    [
      '加权平均：',
      '将方案下每个因子的多空比*因子权重做加权计算。结果反映了以最新价格为基础，因子计算的偏差值，可以从短线反映最新的市场变动预期。',
    ],
    [
      '多空转向：',
      '计算每个因子的平衡点与中位数的偏差比例，并考虑因子权重。结果反映了排除历史偏差后的平均波动情况，通过排除“随机”扰动，反映市场预期。',
    ],
    [
      '操盘均线：',
      '以数据的移动平均作为基础，考虑了历史偏差值，和“随机”事件带来波动的影响，能够客观的反应一个指标中，长线变化带来的影响。如市场存在“黑天鹅”事件，改指标的变化程度可以客观反应该事件所带来的扰动情况。',
    ],
  ],
}

export const whyReverse: Help = {
  title: '反转多空观点',
  paragraphs: [
    '该开关用于调整因子对当前市场行情的看多或看空方向：',
    '若您对行情有独特观点，可以开启；',
    '若不开启，则为系统的默认方向。',
  ],
}

export const whyUD: Help = {
  title: '配置权重',
  paragraphs: [
    '配置该因子对您预判的重要程度：因子的重要程度影响最终的因子计算结果。您预判的因子重要程度越高，则对最终计算结果有越高的权重。',
  ],
}

export const whyLevel: Help = {
  title: '因子多空系数',
  paragraphs: [
    '该系数是基于您对该因子预判的平衡点，和其自身最新的历史数据做对比，并通过数学计算得出偏差率。多空系数作为偏差率，理性地反映出您对该因子当前行情预判和其最新历史数据对比后得出的独立看法。',
  ],
}

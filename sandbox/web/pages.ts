import { html } from 'hono/html'
import type { Gateway } from '../http.ts'

interface Text {
  title: string
  intro: string
  /** Headings with their paragraphs. */
  sections: Record<string, string>
}

const texts: Record<string, Text> = {
  userAgreement: {
    title: '服务条款',
    intro: '欢迎使用柯素终端。使用本服务前，请阅读以下条款；登录即表示您同意这些条款。',
    sections: {
      服务内容:
        '柯素终端为冻品行业的企业和从业者提供社交、行情资讯和进销存管理。报盘、求购和行情仅供参考，交易由双方自行协商并承担责任。',
      账号: '账号以手机号注册，仅限本人使用。请妥善保管验证码，不要告诉他人。发现账号异常时，请及时联系客服。',
      用户行为:
        '请勿发布虚假货源、虚假价格或侵犯他人权益的内容，请勿骚扰其他用户。违反者的内容会被删除，账号可能被停用。',
      数据归属: '您录入的单据、客户和库存归您和您的组织所有。退出组织后，您不能再查看该组织的数据。',
      服务变更: '我们可能调整服务内容。重要变更会提前在应用内通知您；不同意的，您可以停止使用并注销账号。',
    },
  },
  privacy: {
    title: '隐私政策',
    intro: '我们只收集提供服务所需要的信息，并告诉您用在哪里。',
    sections: {
      收集的信息:
        '手机号用于登录；昵称、头像和身份标签用于向其他用户介绍您；单据和档案用于您的经营管理；设备型号用于保障账号安全。',
      权限的使用:
        '位置用于展示附近的人和活动；相机、相册和麦克风用于发送图片、视频、语音和通话；通讯录用于查找已注册的朋友。每项权限都会先征得您的同意，拒绝后仍可使用其他功能。',
      信息的共享: '除法律要求或您主动分享外，我们不会向第三方提供您的个人信息和经营数据。',
      信息的保存: '信息保存在中华人民共和国境内。注销账号后，我们会删除您的个人信息或将其匿名化。',
      您的权利: '您可以在“我的”中查看、修改个人资料，关闭手机号展示，或注销账号。有疑问请联系在线客服。',
    },
  },
}

/** The texts that the app shows in its web page. */
export function servePages(gateway: Gateway) {
  for (const [name, { title, intro, sections }] of Object.entries(texts))
    gateway.get(`/pages/privacy/${name}`, c =>
      c.html(
        html`<!doctype html>
          <html lang="zh-CN">
            <meta charset="utf-8" />
            <meta name="viewport" content="width=device-width" />
            <title>${title}</title>
            <style>
              body {
                margin: 0;
                padding: 24px 20px 48px;
                color: #333;
                font:
                  15px/1.8 system-ui,
                  sans-serif;
              }
              h1 {
                font-size: 22px;
              }
              h2 {
                margin: 24px 0 4px;
                font-size: 16px;
              }
              p {
                margin: 0;
                color: #555;
              }
            </style>
            <h1>${title}</h1>
            <p>${intro}</p>
            ${Object.entries(sections).map(
              ([heading, text]) =>
                html`<h2>${heading}</h2>
                  <p>${text}</p>`,
            )}
          </html>`,
      ),
    )
}

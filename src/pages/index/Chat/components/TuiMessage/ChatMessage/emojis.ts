/** In the order in which the panel shows them: 28 a page. */
const table = `
😀 😄 😁 😆 😅 😂 🤣 😊 😇 🙂 🙃 😉 😌 😍 🥰 😘 😋 😜 🤪 🤑 🤗 🤭 🤫 🤔 😐 😏 😒 🙄
😬 😪 😴 😷 🤒 🤧 🥵 🥶 😵 🤯 🤠 🥳 😎 🤓 😕 😟 😮 😳 🥺 😨 😰 😢 😭 😱 😖 😩 😤 😡
👍 👎 👌 ✌️ 🤞 🤝 👏 🙌 🙏 💪 👋 ✋ 👉 👇 ☝️ ✊ ❤️ 💔 💯 🎉 🎁 🌹 🍻 🍵 ☕ 🔥 ⭐ ⚡
🐂 🐄 🐑 🐖 🐓 🦆 🐟 🦐 🥩 🍖 🍗 🥓 🍲 🧊 ❄️ 🚢 🚚 📦 🏭 ⚓ 📈 📉 💰 🧾 📅 ⏰ ✅ ❌
`

export const originalEmojiList = table.trim().split(/\s+/)

import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { hide } from "../elements.ts";
import { endNavigationScope } from "../place/navigation.ts";
import { closeTopLayer, openLayer } from "./layers.ts";

const el = (id: string) => document.getElementById(id) as HTMLElement;
const focused = () => document.activeElement?.id;
const reachable = () =>
  Array.from(document.querySelectorAll("button"))
    .filter((button) => !button.closest("[inert]"))
    .map(({ id }) => id);

const ALL = ["back", "opener", "shade", "entry", "ok"];

beforeEach(() => {
  document.body.innerHTML = `<div data-role="page" class="ui-page-active" id="page" tabindex="-1">
      <header><button id="back">b</button></header><button id="opener">o</button>
      <div class="bg-overlay"><button id="shade">s</button></div><ul id="list" hidden><li><button id="entry">e</button></li></ul></div>
    <div id="dialog" hidden><button id="ok">ok</button></div>`;
  el("opener").focus();
});

test("nothing below a layer can be reached; Escape closes it, and the focus returns", async () => {
  const left = vi.fn();
  openLayer(el("dialog"), { onDismiss: left });
  expect([reachable(), focused()]).toEqual([["ok"], "ok"]);
  await userEvent.keyboard("{Escape}");
  expect([reachable(), focused(), el("dialog").hidden]).toEqual([ALL, "opener", true]);
  expect(left).toHaveBeenCalledOnce();
  await userEvent.keyboard("{Escape}");
  expect(left).toHaveBeenCalledOnce();
});

test("layers close one by one: first a dialog, then the list below it", () => {
  openLayer(el("list"));
  expect(reachable()).toEqual(["shade", "entry", "ok"]);
  openLayer(el("dialog"));
  expect(reachable()).toEqual(["ok"]);
  closeTopLayer();
  expect([reachable(), focused()]).toEqual([["shade", "entry", "ok"], "entry"]);
  closeTopLayer();
  expect([reachable(), focused()]).toEqual([ALL, "opener"]);
});

test("all layers close when the customer goes elsewhere", () => {
  openLayer(el("list"));
  openLayer(el("dialog"));
  endNavigationScope();
  expect([reachable(), el("list").hidden, el("dialog").hidden]).toEqual([ALL, true, true]);
});

test("hiding a layer's element closes the layer, once", async () => {
  openLayer(el("dialog"));
  hide("#dialog");
  el("ok").blur();
  await expect.poll(reachable).toEqual(ALL);
  expect(focused()).toBe("opener");

  const close = openLayer(el("dialog"));
  close();
  el("back").focus();
  close();
  expect(focused()).toBe("back");
});

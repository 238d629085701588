"""Trains the two small networks that read a card's code lines, on drawn pictures only.

    python3 trainCodeNetworks.py finder finder.onnx 13
    python3 trainCodeNetworks.py reader reader.onnx 10
    node codeNetworks.mjs finder.onnx reader.onnx

The last number is minutes, on six cores.

finder: a grey photo 320 pixels wide -> six maps at a quarter of its size, one for each end of each line.
reader: one line as a grey strip of 640 by 32 pixels -> 160 steps of 38 values: nothing, then CHARACTERS.
Needs Debian's python3-torch, python3-opencv, python3-pil and fonts-ocr-b.
"""
import functools
import os
import random
import string
import sys
import time

os.environ.setdefault("OMP_NUM_THREADS", "3")
import cv2
import numpy as np
import torch
from PIL import Image, ImageDraw, ImageFont
from torch import nn

CHARACTERS = "<" + string.digits + string.ascii_uppercase
OCR_B = [f"/usr/share/fonts/opentype/ocr-b/{name}.otf" for name in ("OCRB", "OCRBS")]
PLAIN = cv2.FONT_HERSHEY_SIMPLEX, cv2.FONT_HERSHEY_DUPLEX, cv2.FONT_HERSHEY_TRIPLEX, cv2.FONT_HERSHEY_COMPLEX
chance, between = random.random, random.uniform


# ---- what is printed ----
def name():
    return "".join(random.choice("BCDFGHJKLMNPRSTVWYZQX" if i % 2 else "AEIOU") for i in range(random.randint(2, 10)))[random.randint(0, 1):]


def code_line():
    digits = lambda n: "".join(random.choices(string.digits, k=n))
    kind = chance()
    if kind < 0.25:
        return ("ID" + random.choice(["KEN", name()[:3].ljust(3, "X")]) + "".join(random.choices(CHARACTERS[1:], k=2)) + digits(8) + random.choice(["", digits(8), digits(10)])).ljust(30, "<")[:30]
    if kind < 0.45:
        return (digits(7) + random.choice("MF<") + digits(7) + "KEN" + random.choice(["", "", digits(8)])).ljust(29, "<") + digits(1)
    if kind < 0.75:
        return (name() + "<<" + "<".join(name() for _ in range(random.randint(1, 3)))).ljust(30, "<")[:30]
    return "".join(random.choices(CHARACTERS, weights=[6] + [1] * 36, k=30))


@functools.cache
def glyphs(pitch):
    """Each character in each typeface and weight, as ink from 0 to 1 in a tile `pitch` wide."""
    sets = []
    for path in OCR_B:
        font = ImageFont.truetype(path, round(pitch * 1.32))
        for weight in (-1, 0, 1):
            tiles = {}
            for c in CHARACTERS:
                tile = Image.new("L", (pitch, round(pitch * 1.4)))
                ImageDraw.Draw(tile).text((pitch / 2, pitch * 1.18), c, 255, font, anchor="ms")
                ink = np.array(tile, np.uint8)
                if weight:
                    ink = (cv2.dilate if weight > 0 else cv2.erode)(ink, np.ones((2, 2), np.uint8))
                tiles[c] = ink.astype(np.float32) / 255
            sets.append(tiles)
    return sets


def write(ink, tiles, line, left, top, pitch):
    for i, c in enumerate(line):
        x, tile = round(left + i * pitch), tiles[c]
        place = ink[top:top + tile.shape[0], x:x + tile.shape[1]]
        np.maximum(place, tile[:place.shape[0], :place.shape[1]], out=place)


# ---- what paper, light and camera do to it ----
def smooth(height, width, cells, low, high):
    return cv2.resize(np.random.uniform(low, high, (cells, cells)).astype(np.float32), (width, height), interpolation=cv2.INTER_CUBIC)


def waves(image, amount):
    height, width = image.shape
    x = np.arange(width)
    for _ in range(amount):
        y = between(0, height) + between(2, height / 6) * np.sin(x / between(width / 60, width / 6) + between(0, 6)) + x * between(-0.2, 0.2)
        cv2.polylines(image, [np.stack([x, y], 1)[::4].astype(np.int32)], False, between(0.35, 0.95), 1, cv2.LINE_AA)


def print_on(image, x, y, words=1):
    content = " ".join(random.choice([name(), name().title(), str(random.randint(0, 10**9)), code_line()[:20]]) for _ in range(words))
    cv2.putText(image, content, (x, y), random.choice(PLAIN), between(0.25, 0.9), between(0, 0.6), random.choice([1, 1, 2]), cv2.LINE_AA)


def camera(image, blur):
    height, width = image.shape
    if chance() < 0.5:
        size = random.choice([3, 3, 5])
        kernel = np.zeros((size, size), np.float32)
        end = int(between(0, size - 1))
        cv2.line(kernel, (0, end), (size - 1, size - 1 - end), 1)
        image = cv2.filter2D(image, -1, (kernel if chance() < 0.5 else kernel.T) / kernel.sum())
    image = cv2.GaussianBlur(image, (0, 0), between(0.2, blur))
    image = image * smooth(height, width, 3, between(0.35, 0.9), 1.1)
    if chance() < 0.25:  # the shadow of a hand or phone
        shadow = np.ones_like(image)
        cv2.fillPoly(shadow, [(np.random.uniform(-0.5, 1.5, (3, 2)) * [width, height]).astype(np.int32)], between(0.35, 0.8))
        image = image * cv2.GaussianBlur(shadow, (0, 0), between(0.5, 8))
    if chance() < 0.3:
        image = image + smooth(height, width, 4, 0, 0.5) ** 2
    image = image + np.random.normal(0, between(0.003, 0.05), image.shape)
    image = (np.clip(image, 0, 1) * 255).astype(np.uint8)
    if chance() < 0.7:
        image = cv2.imdecode(cv2.imencode(".jpg", image, [cv2.IMWRITE_JPEG_QUALITY, random.randint(25, 90)])[1], cv2.IMREAD_GRAYSCALE)
    return image


# ---- one sample for each network ----
def reader_sample():
    pitch = 40  # drawn at double size
    ink = np.zeros((224, 1400), np.float32)
    line, tiles = code_line(), random.choice(glyphs(pitch))
    gap = round(pitch * between(1.55, 1.85))
    for row, content in enumerate([code_line() if chance() < 0.7 else "", line, code_line() if chance() < 0.7 else ""]):
        write(ink, tiles, content, 100, 112 - 28 + (row - 1) * gap, pitch)
    paper = smooth(224, 1400, 5, between(0.5, 0.9), 1)
    waves(paper, random.randint(0, 25))
    image = paper * (1 - ink * between(0.5, 1))
    # The finder's ends are a little off and the camera is tilted, so this strip is too.
    a, b = np.array([100, 112]) + np.random.normal(0, [9, 3.5]), np.array([1300, 112]) + np.random.normal(0, [9, 3.5])
    up = np.array([np.random.normal(0, 3), 32 * between(0.87, 1.15)])
    lean = 1 + np.random.normal(0, 0.04)
    seen = np.float32([a - up * lean, b - up / lean, b + up / lean, a + up * lean])
    turn = cv2.getPerspectiveTransform(seen, np.float32([[20, 0], [620, 0], [620, 32], [20, 32]]))
    strip = cv2.warpPerspective(cv2.GaussianBlur(image, (0, 0), 0.8), turn, (640, 32), flags=cv2.INTER_LINEAR, borderMode=cv2.BORDER_REPLICATE)
    wanted = np.zeros(160, np.int64)
    centres = np.float32([[[100 + (i + 0.5) * pitch, 112]] for i in range(30)])
    for character, (x, _) in zip(line, cv2.perspectiveTransform(centres, turn)[:, 0]):
        wanted[np.abs(np.arange(160) * 4 + 2 - x) < 5.6] = CHARACTERS.index(character) + 1
    return camera(strip, 1.4), wanted


def finder_sample():
    pitch = 16
    width, height = 540, 340
    card = smooth(height, width, 5, between(0.5, 0.9), 1)
    waves(card, random.randint(0, 60))
    for _ in range(random.randint(0, 14)):  # other print
        x, y = random.randint(0, width - 60), random.randint(10, 200)
        kind = chance()
        if kind < 0.7:
            print_on(card, x, y)
        elif kind < 0.85:
            cv2.rectangle(card, (x, y), (x + random.randint(20, 160), y + random.randint(10, 120)), between(0.1, 0.9), random.choice([-1, 1, 2]))
        else:
            cv2.ellipse(card, (x, y), (random.randint(8, 60), random.randint(8, 60)), 0, 0, 360, between(0.1, 0.9), random.choice([-1, 1, 2]))
    coded = chance() < 0.85
    if not coded and chance() < 0.4:  # a page of print
        for y in range(20, height, random.randint(14, 40)):
            print_on(card, random.randint(5, 60), y, random.randint(1, 5))
    left, gap = between(15, 45), pitch * between(1.5, 1.9)
    last = height - between(18, 48)
    if coded:
        ink = np.zeros_like(card)
        tiles = random.choice(glyphs(pitch))
        if chance() < 0.5:
            card[int(last - 2 * gap - 25):] *= 0.4
            card[int(last - 2 * gap - 25):] += 0.55
        for row in range(3):
            write(ink, tiles, code_line(), left, round(last - (2 - row) * gap - 0.7 * pitch), pitch)
        card *= 1 - ink * between(0.5, 1)
    # Draw the card on a table, seen from a random angle.
    view_width, view_height = 320, random.choice([208, 224, 240])
    table = smooth(view_height, view_width, random.choice([3, 8, 30]), between(0, 0.6), between(0.3, 1))
    for _ in range(random.randint(0, 8)):
        points = np.random.uniform(-40, 360, (3, 2)).astype(np.int32)
        cv2.fillPoly(table, [points], between(0, 1), cv2.LINE_AA) if chance() < 0.4 else cv2.polylines(table, [points], False, between(0, 1), random.choice([1, 2, 5]), cv2.LINE_AA)
    if chance() < 0.2:
        for y in range(10, view_height, random.randint(10, 30)):
            print_on(table, random.randint(-20, 60), y, 5)
    scale = 320 * between(0.6, 1.04) / width
    angle = np.radians(np.random.normal(0, 4))
    c, s = np.cos(angle) * scale, np.sin(angle) * scale
    centre = np.array([160 + between(-16, 16), view_height / 2 + between(-20, 20)])
    corners = np.float32([[0, 0], [width, 0], [width, height], [0, height]])
    seen = (corners - [width / 2, height / 2]) @ np.array([[c, s], [-s, c]]) + centre + np.random.normal(0, 4, (4, 2))
    turn = cv2.getPerspectiveTransform(corners, seen.astype(np.float32))
    card = cv2.GaussianBlur(card, (0, 0), 0.35 / scale)
    image = cv2.warpPerspective(card, turn, (view_width, view_height), dst=table.astype(np.float32), flags=cv2.INTER_LINEAR, borderMode=cv2.BORDER_TRANSPARENT)
    for _ in range(random.choice([0, 0, 1, 2])):  # fingers on the upper edges
        side = random.choice([0, 1])
        tip = (int(seen[side][0] + between(-10, 25) * (1 - 2 * side)), int(seen[side][1] + between(0, 60)))
        cv2.ellipse(image, tip, (random.randint(15, 40), random.randint(8, 14)), between(-40, 40), 0, 360, between(0.2, 0.8), -1, cv2.LINE_AA)
    full = np.full((240, 320), between(0, 1), np.float32)
    full[:view_height] = image
    maps = np.zeros((6, 60, 80), np.float32)
    if coded:
        ends = np.float32([[[x, last - (2 - row) * gap]] for row in range(3) for x in (left, left + 30 * pitch)])
        y, x = np.mgrid[:60, :80]
        for i, (px, py) in enumerate(cv2.perspectiveTransform(ends, turn)[:, 0] / 4 - 0.5):
            maps[i] = np.exp(-((x - px) ** 2 + (y - py) ** 2) / (2 * 1.1 ** 2))
    return camera(full, 0.9), maps


# ---- the networks ----
def layer(before, after, size=3, stride=1, pad=None, dilation=1):
    pad = pad if pad is not None else (size // 2) * dilation
    return nn.Sequential(nn.Conv2d(before, after, size, stride, pad, dilation, bias=False), nn.BatchNorm2d(after), nn.ReLU())


class Reader(nn.Sequential):
    def __init__(self):
        super().__init__(layer(1, 16, 3, 2), layer(16, 32, 3, 2), layer(32, 64, 3, (2, 1)), layer(64, 96, 3, (2, 1)),
                         layer(96, 96, (2, 5), 1, (0, 2)), layer(96, 96, (1, 5), 1, (0, 2)), nn.Conv2d(96, 38, 1), nn.Flatten(2))


class Finder(nn.Module):
    def __init__(self):
        super().__init__()
        self.near = nn.Sequential(layer(1, 8, 3, 2), layer(8, 24, 3, 2))
        self.far = nn.Sequential(layer(24, 48, 3, 2), layer(48, 64, 3, 2), layer(64, 64, dilation=2), layer(64, 64, dilation=3), layer(64, 64, dilation=2), layer(64, 24, 1), nn.Upsample(scale_factor=4, mode="nearest"))
        self.out = nn.Sequential(layer(24, 24), nn.Conv2d(24, 6, 1))

    def forward(self, x):
        near = self.near(x)
        return self.out(near + self.far(near))


# ---- training ----
class Samples(torch.utils.data.IterableDataset):
    def __init__(self, make):
        self.make = make

    def __iter__(self):
        cv2.setNumThreads(1)
        seed = torch.initial_seed() % 2**32
        random.seed(seed), np.random.seed(seed)
        while True:
            image, wanted = self.make()
            yield torch.from_numpy(image)[None].float() / 255, torch.from_numpy(wanted)


def main(which, out, minutes=20):
    make, net, top_rate = (reader_sample, Reader(), 4e-3) if which == "reader" else (finder_sample, Finder(), 3e-3)
    loader = iter(torch.utils.data.DataLoader(Samples(make), 64, num_workers=3, prefetch_factor=6))
    optimiser = torch.optim.AdamW(net.parameters(), 1e-3, weight_decay=1e-3)
    start, length, shown, step = time.time(), float(minutes) * 60, 0, 0
    while (done := (time.time() - start) / length) < 1:
        optimiser.param_groups[0]["lr"] = top_rate * min(1, done * 20 + 0.05) * (1 + np.cos(np.pi * done)) / 2 + 1e-5
        image, wanted = next(loader)
        got = net(image)
        if which == "reader":
            loss = nn.functional.cross_entropy(got, wanted, label_smoothing=0.02)
        else:
            loss = (nn.functional.binary_cross_entropy_with_logits(got, wanted, reduction="none") * (1 + 30 * wanted)).mean()
        optimiser.zero_grad()
        loss.backward()
        optimiser.step()
        step += 1
        if time.time() - shown > 20:
            shown = time.time()
            print(f"{done:4.0%} step {step} loss {loss.item():.4f}", flush=True)
            save(net, which, out)
    save(net, which, out)


def save(net, which, out):
    net.eval()
    size = (1, 1, 32, 640) if which == "reader" else (1, 1, 240, 320)
    free = {"image": {0: "lines"}, "values": {0: "lines"}} if which == "reader" else {"image": {2: "height"}, "values": {2: "rows"}}
    torch.onnx.export(net, torch.zeros(size), out, input_names=["image"], output_names=["values"], dynamic_axes=free, opset_version=13)
    net.train()


if __name__ == "__main__":
    main(*sys.argv[1:])
